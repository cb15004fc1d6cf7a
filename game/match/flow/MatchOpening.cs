namespace FumbleStar;

/// <summary>
/// The opening of a match: the white cover disappears, the stadium is introduced, and the camera sweeps over the field. Then the kick-off
/// begins.
/// </summary>
internal sealed class MatchOpening(GameplayController match)
{
    private const float KickOffSetUpDelay = 0.2f;

    /// <summary>True once the introduction of the stadium has begun. It isn't shown again when the match restarts.</summary>
    private bool isIntroduced;
    private bool isEmblemShown;
    private bool isSkipRequested;
    private LevelSettings Settings => match.levelSetting;

    private bool HasEmblem => Settings.showLevelEmblem && Settings.showLevelEmblemOnGameTypes.Contains(match.GameType) && !isEmblemShown
        && LeagueEmblem is not null;

    /// <summary>Emblem of the league; null if the match belongs to no league.</summary>
    private static Sprite? LeagueEmblem =>
        SpriteManager.Instance.GetEmblemSprite(GameSettings.Instance.GetString(FS2Settings.GAME_EMBLEM_KEY));

    /// <summary>Prepares the opening of a rematch, which has no introduction of the stadium.</summary>
    public void Reset() => match.finishedLevelStartAnimation = isEmblemShown = isSkipRequested = false;

    /// <summary>Covers the screen with white.</summary>
    public void Cover()
    {
        if (match.loadingBoard is not { } board) return;
        board.Object.SetActive(true);
        board.Color = Color.White;
    }

    public void Begin(bool runKickoff) => match.StartRoutine(ShowOpening(runKickoff));

    private IEnumerator<Wait> ShowOpening(bool runKickoff)
    {
        yield return Wait.NextFrame;
        foreach (var wait in RemoveCover()) yield return wait;
        try
        {
            foreach (var wait in Introduce()) yield return wait;
            if (runKickoff)
            {
                yield return Wait.Seconds(KickOffSetUpDelay);
                match.kickOffController?.SetupKickoff(match.team2KicksOff);
            }
            foreach (var wait in SweepOverField()) yield return wait;
        }
        finally
        {
            match.levelStartAnimator.OrNull()?.SetTrigger("Hide"); // null after the first opening, or if the match scene was unloaded
        }
        match.ShowTargetMarkers(true);
        if (!runKickoff) yield break;
        yield return Wait.Seconds(Settings.kickOffPreDelay);
        match.kickOffController?.StartKickOff();
    }

    private IEnumerable<Wait> RemoveCover()
    {
        if (match.loadingBoard is not { } board || board.Color != Color.White) yield break;
        board.Color = board.Color.WithAlpha(0); // removes the white cover; the screen transition still hides the field
        if (match.transitionController is { } transition) yield return Wait.Seconds(transition.FadeOut());
    }

    private IEnumerable<Wait> Introduce()
    {
        if (!isIntroduced && match.levelStartAnimator is { } introduction)
        {
            isIntroduced = true;
            introduction.SetTrigger("Show");
            while (!match.finishedLevelStartAnimation && !IsSkipped) yield return Wait.NextFrame;
        }
        match.finishedLevelStartAnimation = true;
    }

    /// <summary>Waits for the camera sweep over the field. Shows the league's emblem meanwhile, if there is one.</summary>
    private IEnumerable<Wait> SweepOverField()
    {
        var withEmblem = HasEmblem;
        if (withEmblem) ShowEmblem();
        while (match.cameraFollow is { Sweeping: true } && !IsSkipped) yield return Wait.NextFrame;
        if (isSkipRequested) End();
        if (!withEmblem) yield break;
        isEmblemShown = true;
        match.levelEmblemAnimator?.SetTrigger("Hide");
    }

    public void Skip() => isSkipRequested = true;

    /// <summary>Ends the opening at once, and switches to the camera view of normal play.</summary>
    public void End()
    {
        match.overviewCamera?.SetActive(false);
        isIntroduced = match.finishedLevelStartAnimation = true;
        match.cameraFollow?.EndSweep();
    }

    /// <summary>True once the user has pressed anything during the opening, or Skip was called.</summary>
    private bool IsSkipped => isSkipRequested |= match.World.Input.AnythingPressed;

    private void ShowEmblem()
    {
        if (match.levelEmblemSprite is { } picture) picture.Sprite = LeagueEmblem;
        match.levelEmblemAnimator?.SetTrigger("Show");
    }
}
