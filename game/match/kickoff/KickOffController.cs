namespace FumbleStar;

/// <summary>Prepares kicks: chooses the kicker, places the ball, and shows the meter for aiming.</summary>
public sealed class KickOffController : Component
{
    private const float BallDelay = 0.2f;

    public KickMeter kickMeter = null!;
    public bool team2KickingOff;

    /// <summary>Distance of the ball from the middle of the field.</summary>
    public float kickOffPosition = 10;

    private static LevelController Match => LevelController.instance!;

    /// <summary>Sets the kicking team and the position of the ball.</summary>
    public void SetSpawnPositions(bool team2)
    {
        team2KickingOff = team2;
        kickMeter.ballXPos = team2 && Match.spawnTeam2 ? kickOffPosition : -kickOffPosition;
    }

    public void SetupKickoff(bool team2)
    {
        kickMeter.spotKickMode = false;
        CommentaryController.instance?.KickOff();
        (Match.gameState, Match.finishedKickoffAnimation) = (GameState.kickoff, false);
        var byTeam2 = team2 && Match.spawnTeam2;
        SetSpawnPositions(byTeam2);
        kickMeter.kicker = FindForemost(byTeam2);
        if (kickMeter.kicker is null) return;
        kickMeter.SetUpKick();
        // Shows the name of the next knockout opponent, as each score brings another one.
        if (byTeam2 && kickMeter.restart && Match.GameType == GameType.Knockout) kickMeter.ShowTeamName();
        StartRoutine(ShowMeter());
        StartRoutine(Wait.Seconds(BallDelay).Then(static () => Match.ball?.UnhideBall()));
    }

    /// <summary>Returns the character of the team that stands furthest forward.</summary>
    private static PlayerController? FindForemost(bool team2) =>
        Match.CharactersOf(team2).MaxBy(static character => character.ForwardX);

    private IEnumerator<Wait> ShowMeter()
    {
        yield return Wait.NextFrame;
        kickMeter.Object.SetActive(true);
        kickMeter.Initialize();
    }

    public void StartKickOff() => kickMeter.StartKickOff();

    /// <summary>Starts a drop kick during play, or a kick in a kicking game.</summary>
    public void SpotKick(PlayerController kicker)
    {
        team2KickingOff = kicker.InTeam2;
        kickMeter.kicker = kicker;
        kickMeter.aiMode = false;
        kickMeter.spotKickMode = kickMeter.useUnscaledTime = true;
        kickMeter.Object.SetActive(true);
        kickMeter.Initialize();
        kickMeter.StartKickOff();
    }

    /// <summary>Cancels a kick-off.</summary>
    public void Reset()
    {
        StopRoutines();
        kickMeter.Cancel();
    }
}

/// <summary>Receives the event at the end of the kicker's animation, and records in the match that it has ended.</summary>
public sealed class KickoffAnimationEvents : Component
{
    public void FinishedAnimating()
    {
        if (LevelController.instance is { } match) match.finishedKickoffAnimation = true;
    }
}
