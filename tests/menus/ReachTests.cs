using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Every screen, popup and page of the menu by keys alone.</summary>
public sealed class ReachTests : IDisposable
{
    private static readonly Key[] arrows = [Key.Left, Key.Right, Key.Up, Key.Down];

    private readonly World world = new();

    public ReachTests()
    {
        world.Input.Use(Controls.Parse(Resources.Text("settings/controls")!));
        GameScenes.Register(world);
        world.Scenes.Load(MenuSample.Name);
        Frames(60);
    }

    public void Dispose() => world.Dispose();

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++) world.Frame(1 / 60.0);
    }

    [Fact]
    public void Arrows_lead_from_where_one_begins_to_all_that_can_be_pressed()
    {
        List<string> missed = [];
        foreach (var view in MenuSample.Views)
        {
            MenuPopupManager.instance!.HideAllPopups();
            MiniMenuController.instance!.ShowMenu(MiniMenuController.Home);
            Frames(30);
            MenuSample.Open(view);
            Frames(60);
            var shown = (ScreenView)world.FindComponents<Component>().First(component => component.GetType() == view);
            if (world.Interface.Selected is not { } first)
            {
                if (shown.GetComponentsInChildren<Control>().Count > 0) missed.Add($"{view.Name} selects nothing");
                continue;
            }
            var wanted = shown.GetComponentsInChildren<Control>().FindAll(static control => control is { TakesSelection: true, IsUsable: true }); // others come and go on the way
            var reached = Reach(first);
            missed.AddRange(wanted.Where(control => !reached.Contains(control.Object)).Select(control => $"{view.Name}: {control.Object.Name}"));
        }
        Assert.Empty(missed);
    }

    /// <summary>All that one comes to from a control, step by step.</summary>
    private HashSet<SceneObject> Reach(SceneObject first)
    {
        HashSet<SceneObject> reached = [first];
        var next = new Queue<SceneObject>([first]);
        while (next.TryDequeue(out var from))
            foreach (var arrow in arrows)
            {
                world.Interface.Select(from);
                world.Input.Push(InputEvent.Press(arrow));
                Frames(1);
                world.Input.Push(InputEvent.Release(arrow));
                Frames(1);
                if (world.Interface.Selected is { } to && reached.Add(to)) next.Enqueue(to);
            }
        return reached;
    }
}
