namespace FumbleStar;

/// <summary>
/// The introduction of the stadium before the first kick-off: its emblem, and its name in large letters. The tip of the loading screen is
/// shown below, so that the user can finish reading it.
/// </summary>
public sealed class LevelIntroduction : Component
{
    private const float EmblemSize = 250, LetterSize = 96, TipHeight = 24;

    private GameplayController match = null!;

    /// <returns>Animator with the triggers "Show" and "Hide".</returns>
    public static Animator Create(Transform parent, GameplayController match, Level level)
    {
        var place = Widgets.Layer(parent, "Level introduction");
        Widgets.Icon(place.Transform, $"Emblems/{level.EmblemName}", EmblemSize).Pinned(Anchors.Center, 0, 402).Object.Name = "Emblem";
        var name = HeadlineText.Create(place.Transform, level.FullName().ToUpperInvariant(), LetterSize)
            .Pinned(Anchors.Center, 0, 292).Object;
        name.Name = "Name";
        name.AddComponent<CanvasGroup>(); // lets all layers of the text fade together
        var tip = Widgets.DrawnPart(place.Transform, MOTDController.Drawing);
        tip.Object.Name = "Tip";
        tip.Object.GetOrAddComponent<CanvasGroup>().Pinned(Anchors.Bottom, 0, TipHeight).CatchesPointers = false;
        MOTDController.AddTo(tip).Choose();
        place.Object.AddComponent<LevelIntroduction>(introduction => introduction.match = match);
        return place.Object.GetOrAddAnimator("level-introduction");
    }

    /// <summary>Lets the opening of the match go on. Called by the animation when the stadium's name has landed.</summary>
    public void Read() => match.finishedLevelStartAnimation = true;

    /// <summary>Removes the introduction. Called by the animation when the introduction has disappeared.</summary>
    public void Gone() => Object.Destroy();
}
