namespace FumbleStar;

/// <summary>Where the game begins: its name, and the way onto the field.</summary>
public static class TitleScene
{
    public const string Name = "title";

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("Title");
        new SceneObject("Ground", canvas.Transform).AddComponent<Image>().Filling().Color = HouseColors.Panel;
        Widgets.Caption(canvas.Transform, "FUMBLE STAR", 120).Pinned(Anchors.Center, 0, 160).Sized(1400, 200).Horizontal = HorizontalAlignment.Center;
        var play = Widgets.HugeButton(canvas.Transform, "PLAY").Sized(600, 176).Pinned(Anchors.Center, 0, -160);
        play.Clicked.Add(MatchOrder.Play);
        play.Select();
    }
}
