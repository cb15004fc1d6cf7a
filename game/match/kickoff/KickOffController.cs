namespace FumbleStar;

/// <summary>Prepares every kick-off: who stands where, who kicks, and the meter by which the kick is aimed.</summary>
public sealed class KickOffController : Component
{
    private const float BallAppears = 0.2f;

    public KickMeter kickMeter = null!;
    public bool team2KickingOff;

    /// <summary>How far from the middle the ball lies.</summary>
    public float kickOffPosition = 10;

    private static LevelController Match => LevelController.instance!;

    /// <summary>Works out where the ball belongs.</summary>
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
        kickMeter.kicker = Foremost(byTeam2);
        if (kickMeter.kicker is null) return;
        kickMeter.SetUpKick();
        if (byTeam2 && kickMeter.restart && Match.GameType == GameType.Knockout) kickMeter.ShowTeamName(); // each score brings another opponent
        StartRoutine(BringMeter());
        StartRoutine(Wait.Seconds(BallAppears).Then(static () => Match.ball?.UnhideBall()));
    }

    /// <summary>Whoever of the team is nearest to the middle.</summary>
    private static PlayerController? Foremost(bool team2) =>
        Match.TeamOf(team2).MaxBy(static character => character.Advance);

    private IEnumerator<Wait> BringMeter()
    {
        yield return Wait.NextFrame;
        kickMeter.Object.SetActive(true);
        kickMeter.Initialize();
    }

    public void StartKickOff() => kickMeter.StartKickOff();

    /// <summary>A kick in the middle of play, by who has the ball.</summary>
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

    /// <summary>Calls a kick-off off.</summary>
    public void Reset()
    {
        StopRoutines();
        kickMeter.Cancel();
    }
}

/// <summary>Hears from the kicker's clip that his leg is down again.</summary>
public sealed class KickoffAnimationEvents : Component
{
    public void FinishedAnimating()
    {
        if (LevelController.instance is { } match) match.finishedKickoffAnimation = true;
    }
}
