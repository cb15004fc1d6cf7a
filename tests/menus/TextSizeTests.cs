using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Texts on every screen, popup and page of the menu, in windows of 16:9 and 4:3, and in matches.</summary>
public sealed class TextSizeTests() : GameWithServerFixture(development: true)
{
    [Theory]
    [InlineData(MenuSample.Name, 1920, 1080)]
    [InlineData(MenuSample.Name, 1440, 1080)]
    [InlineData(SceneNames.Menu, 1920, 1080)] // with the richest user
    [InlineData(SceneNames.Menu, 1440, 1080)]
    public void Every_text_of_the_menu_has_enough_space_and_a_readable_size(string scene, int width, int height)
    {
        World.Screen = new Vector2(width, height);
        World.Scenes.Load(scene);
        Frames(4);
        if (scene == SceneNames.Menu) ChangeOnServer(RichestUser.Create);
        HashSet<string> faults = [];
        foreach (var view in MenuSample.Views)
        {
            MenuPopupManager.instance!.HideAllPopups();
            MiniMenuController.instance!.ShowMenu(MiniMenuController.Home);
            Frames(0.5);
            MenuSample.Open(view);
            Frames(1);
            var shown = World.FindComponents<ScreenView>().Find(screen => screen.GetType() == view)!;
            foreach (var label in World.FindComponents<Label>())
                if (TextCheck.FindFault(label) is { } fault) faults.Add($"{view.Name}: \"{label.Text}\" {fault}");
            faults.UnionWith(FindOverlaps(shown).Select(texts => $"{view.Name}: {texts} overlap"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Includes the goal panel, the kick-off and the result screen.</summary>
    [Theory]
    [InlineData(GameType.League)]
    [InlineData(GameType.Knockout)]
    [InlineData(GameType.LocalMultiplayer)]
    public void The_longest_names_fit_into_the_displays_of_a_match(GameType type)
    {
        World.Scenes.Load(SceneNames.Menu);
        Frames(1);
        ChangeOnServer(RichestUser.Create);
        DirectMatch.Choose(teams: null, level: null, $"{type}");
        World.Scenes.Load("ending-won");
        Until(static () => LevelController.instance is not null);
        DirectMatch.Choose(null, null, null); // the default for other tests
        Assert.Equal(type, LevelController.instance!.GameType);
        var check = new TextCheck(World);
        for (var left = 20.0; left > 0; left -= 0.2)
        {
            Frames(0.2);
            Assert.Null(check.FindFault(World.Clock.RealTime));
        }
        Assert.NotNull(World.Scenes.Find(SceneNames.Results));
    }

    private static IEnumerable<string> FindOverlaps(ScreenView screen)
    {
        var labels = screen.GetComponentsInChildren<Label>().FindAll(static label =>
            TextCheck.IsVisible(label) && SimulatedInput.IsInView(label) && label.GetComponentInParent<HeadlineText>() is null);
        return from first in labels
               from second in labels.Skip(labels.IndexOf(first) + 1)
               where TextArea(first).Overlaps(TextArea(second))
               select $"\"{first.Text}\" and \"{second.Text}\"";
    }

    /// <summary>Returns the area of a text on the screen, without the space above and below its lines.</summary>
    private static Rect TextArea(Label label)
    {
        var (room, size) = (label.RectTransform.Rect, label.MeasuredSize);
        var x = label.Horizontal switch
        {
            HorizontalAlignment.Left => room.X,
            HorizontalAlignment.Center => room.Center.X - size.X / 2,
            _ => room.Right - size.X,
        };
        var y = label.Vertical switch
        {
            VerticalAlignment.Top => room.Top - size.Y,
            VerticalAlignment.Middle => room.Center.Y - size.Y / 2,
            _ => room.Y,
        };
        var space = label.UsedSize * 0.4f;
        var corner = label.RectTransform.ToWorldPoint(new Vector3(x, y + space, 0));
        var opposite = label.RectTransform.ToWorldPoint(new Vector3(x + size.X, y + size.Y - space, 0));
        return new Rect(corner.X, corner.Y, opposite.X - corner.X, opposite.Y - corner.Y);
    }
}
