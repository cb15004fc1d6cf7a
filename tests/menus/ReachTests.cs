using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Navigation with arrow keys on every screen, popup and page of the menu.</summary>
public sealed class ReachTests() : MenuFixture(MenuSample.Name)
{
    private const double Step = 1 / 60.0;

    private static readonly Key[] arrows = [Key.Left, Key.Right, Key.Up, Key.Down];

    [Fact]
    public void Arrow_keys_reach_every_usable_control_of_every_menu_screen_and_each_button_has_an_effect()
    {
        List<string> missed = [], idle = [];
        foreach (var view in MenuSample.Views)
        {
            MenuPopupManager.instance!.HideAllPopups();
            MiniMenuController.instance!.ShowMenu(MiniMenuController.Home);
            Frames(0.5);
            MenuSample.Open(view);
            Frames(1);
            var shown = (ScreenView)World.FindComponents<Component>().First(component => component.GetType() == view);
            if (World.Interface.Selected is not { } first)
            {
                if (shown.GetComponentsInChildren<Control>().Count > 0) missed.Add($"{view.Name} selects nothing");
                continue;
            }
            // Controls that appear later are left out.
            var wanted = shown.GetComponentsInChildren<Control>()
                .FindAll(static control => control is { IsSelectable: true, IsUsable: true });
            idle.AddRange(wanted.FindAll(static control => control is Button { Clicked.HasListeners: false })
                .Select(control => $"{view.Name}: {control.Object.Name}"));
            var reached = Reach(first);
            var unreached = wanted.FindAll(control => !reached.Contains(control.Object));
            missed.AddRange(unreached.Select(control => $"{view.Name}: {control.Object.Name}"));
        }
        Assert.Empty(missed);
        Assert.Equal(["ArcadeMenuController: mode-knockout"], idle); // already selected
    }

    /// <summary>In a wide window, controls below the top bar are nearer than the next one in it.</summary>
    [Theory]
    [InlineData(typeof(TournamentPage))]
    [InlineData(typeof(TeamSelection))]
    [InlineData(typeof(DraftMenuController))]
    [InlineData(typeof(ChangeFlagPanelController))]
    public void The_left_arrow_stays_in_the_top_bar(Type view)
    {
        World.Screen = new Vector2(1920, 800);
        MenuSample.Open(view);
        Frames(1);
        World.Interface.Select(World.FindComponents<Button>().Find(static button => button.Object.Name == "settings")!.Object);
        List<string> met = []; // the first key only shows the selection
        for (var press = 0; press < 4; press++)
        {
            World.Input.Push(InputEvent.Press(Key.Left));
            Frames(0.1);
            World.Input.Push(InputEvent.Release(Key.Left));
            Frames(0.1);
            met.Add(World.Interface.Selected!.Name);
        }
        Assert.Equal(["settings", "coin", "cash", view == typeof(TournamentPage) ? "club" : "back"], met);
    }

    /// <summary>Returns everything that arrow keys reach from a control.</summary>
    private HashSet<SceneObject> Reach(SceneObject first)
    {
        HashSet<SceneObject> reached = [first];
        var next = new Queue<SceneObject>([first]);
        // First follows each arrow key to the end. A long row reuses its cards when it scrolls, so a search in another order could miss
        // some.
        foreach (var arrow in arrows)
            for (var at = first; Follow(at, arrow) is { } to; at = to) next.Enqueue(to);
        while (next.TryDequeue(out var from))
            foreach (var arrow in arrows)
                if (Follow(from, arrow) is { } to) next.Enqueue(to);
        return reached;

        SceneObject? Follow(SceneObject from, Key arrow)
        {
            World.Interface.Select(from);
            World.Input.Push(InputEvent.Press(arrow));
            World.RunFrame(Step);
            World.Input.Push(InputEvent.Release(arrow));
            World.RunFrame(Step);
            return World.Interface.Selected is { } to && reached.Add(to) ? to : null;
        }
    }
}
