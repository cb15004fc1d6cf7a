namespace Tools;

/// <summary>In a match, a press must at once stop the kick meter, start a special move or pause the match.</summary>
/// <param name="team2">True for the second of two users at one machine.</param>
public sealed class MatchButtonCheck(World world, bool team2) : GameCheck
{
    /// <summary>Real seconds after a change in which a press may be meant for what was there before. The game may ignore it.</summary>
    private const double ChangeTime = 0.25;

    private static readonly string[] kickActions = ["Left", "Right", "Jump", "Tackle"];
    private static readonly string[] specialActions = ["Special1", "Special2", "Special3"];

    private readonly Queue<string> faults = [];
    private readonly bool[] isSpecialReady = new bool[specialActions.Length];
    private (KickStage Stage, double Since) kick;
    private (bool Paused, double Since) pause;
    private bool wasPaused; // value of Clock.Paused in the previous frame

    protected override string? Check(double now) => faults.TryDequeue(out var fault) ? fault : null;

    public override void OnFrame()
    {
        if (LevelController.instance is not { miniGameMode: false, finishedSpawningPlayers: true } match || !match.HasUser(team2)) return;
        CheckKick(match);
        CheckPause(match);
        if (!team2) CheckSpecials(match);
    }

    private bool IsPressed(string action) => world.Input.Players[team2 ? 1 : 0][action].Pressed;

    private void CheckKick(LevelController match)
    {
        var stage = match.kickOffController?.kickMeter is { aiMode: false, Object.ActiveInHierarchy: true, kicker: { } kicker } meter
            && kicker.InTeam2 == team2 && !match.World.Clock.Paused ? meter.Stage : KickStage.None;
        if (HasChanged(ref kick, stage) || stage is not (KickStage.Angle or KickStage.Power)) return;
        if (Array.Exists(kickActions, IsPressed)) faults.Enqueue($"a press doesn't set the {stage} of a kick");
    }

    private void CheckPause(LevelController match)
    {
        if (HasChanged(ref pause, match.gamePaused) || match.gamePaused || match.gameState == GameState.gameEnd) return;
        if (IsPressed("Pause")) faults.Enqueue("a press doesn't pause the match");
    }

    /// <summary>Stores a new value with the time. Returns true if the value has changed now or a moment ago.</summary>
    private bool HasChanged<T>(ref (T Value, double Since) last, T value)
    {
        if (!Equals(last.Value, value)) last = (value, world.Clock.RealTime);
        return world.Clock.RealTime - last.Since < ChangeTime;
    }

    private void CheckSpecials(LevelController match)
    {
        // The game ignores a press right after a pause, as it may have ended the pause.
        var isPlaying = match.gameState == GameState.playing && !world.Clock.Paused && !wasPaused;
        wasPaused = world.Clock.Paused;
        for (var slot = 0; slot < specialActions.Length; slot++)
        {
            var isReady = isPlaying && IsSpecialReady(match, slot);
            if (isReady && isSpecialReady[slot] && IsPressed(specialActions[slot]))
                faults.Enqueue($"a press doesn't start special move {slot + 1}");
            isSpecialReady[slot] = isReady;
        }
    }

    /// <summary>True if the button of a special move can be used. A drop kick needs the ball.</summary>
    private static bool IsSpecialReady(LevelController match, int slot) =>
        SpecialController.instance?.userSpecials.GetIfReady(slot)?.special is { } special
        && UIPlayerController.IsActive(UIPlayerController.instance?.P1Specials.ElementAtOrDefault(slot))
        && (special.Type != Special.SpecialType.SpotKick || match.ball?.Owner is { isPlayer1: true });
}
