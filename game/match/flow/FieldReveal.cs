namespace FumbleStar;

/// <summary>What the spectators see first: the white board goes, the level introduces itself, and the kick-off is prepared.</summary>
internal sealed class FieldReveal(GameplayController match)
{
    private const float KickOffSetUpDelay = 0.2f;

    /// <summary>Whether the level has begun to introduce itself, which it does once a match.</summary>
    private bool introduced;

    private bool emblemShown;

    private LevelSettings Settings => match.levelSetting;

    private bool HasEmblem => Settings.showLevelEmblem && Array.IndexOf(Settings.showLevelEmblemOnGameTypes, match.GameType) >= 0 && !emblemShown;

    public void Reset()
    {
        introduced = emblemShown = false;
        match.finishedLevelStartAnimation = false;
    }

    /// <summary>Covers everything with white.</summary>
    public void Cover()
    {
        if (match.loadingBoard is not { } board) return;
        board.Object.SetActive(true);
        board.Color = Color.White;
    }

    public void Begin(bool runKickoff) => match.StartRoutine(Reveal(runKickoff));

    private IEnumerator<Wait> Reveal(bool runKickoff)
    {
        yield return Wait.NextFrame;
        if (match.loadingBoard is { } board && board.Color == Color.White)
        {
            board.Color = board.Color.WithAlpha(0); // the ball still lies over it
            if (match.transitionController is { } transition) yield return Wait.Seconds(transition.FadeOut());
        }
        if (!introduced && match.levelStartAnimator is { } introduction)
        {
            introduced = true;
            introduction.SetTrigger("Show");
            while (!match.finishedLevelStartAnimation) yield return Wait.NextFrame;
        }
        if (runKickoff)
        {
            yield return Wait.Seconds(KickOffSetUpDelay);
            match.kickOffController?.SetupKickoff(match.team2KicksOff);
        }
        var withEmblem = HasEmblem;
        if (withEmblem) ShowEmblem();
        if (Settings.useMatchStartMotion)
            while (match.matchTimer < Settings.matchStartCameraHoldTime + Settings.matchStartCameraMotionTime) yield return Wait.NextFrame;
        if (withEmblem)
        {
            emblemShown = true;
            match.levelEmblemAnimator?.SetTrigger("Hide");
        }
        match.ShowTargetMarkers(true);
        if (!runKickoff) yield break;
        yield return Wait.Seconds(Settings.kickOffPreDelay);
        match.kickOffController?.StartKickOff();
    }

    /// <summary>The league's emblem, in the middle of the picture.</summary>
    private void ShowEmblem()
    {
        if (match.levelEmblemSprite is { } picture)
        {
            picture.Sprite = SpriteManager.Instance.GetEmblemSprite(GameSettings.Instance.GetString(FS2Settings.GAME_EMBLEM_KEY)) ?? picture.Sprite;
            if (match.cameraFollow?.cam is { } camera)
                picture.Transform.Position = camera.ScreenToWorld(camera.PixelRect.Center, picture.Transform.Position.Z);
        }
        match.levelEmblemAnimator?.SetTrigger("Show");
    }
}
