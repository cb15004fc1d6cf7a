namespace Tools;

/// <summary>
/// There must always be a control that users of a mouse or touch screen can press, even if a key has opened the screen. Not checked while a
/// match is played, or while the user has to wait.
/// </summary>
public sealed class PointerTargetCheck(World world) : GameCheck(patience: 10)
{
    private const double CheckInterval = 0.5; // seconds between two checks, as they are slow

    private readonly SimulatedInput touch = new(world, static _ => { }, Device.Touch);
    private string? wrong;
    private double next;

    protected override string? Check(double now)
    {
        if (now < next) return wrong;
        next = now + CheckInterval;
        var canGoOn = NeedsNoTarget || touch.VisibleControls().Count > 0;
        return wrong = canGoOn ? null : $"nothing can be pressed under {world.Interface.TopmostAt(world.Screen / 2)?.Object.Path}";
    }

    /// <summary>
    /// True if a match has ended, but its result isn't open yet. The players stay on the field until the server has answered.
    /// </summary>
    private bool IsResultAwaited => SimulatedSession.Match is { gameState: GameState.gameEnd, miniGameMode: false }
        && world.Scenes.Find(SceneNames.Results) is null;

    /// <summary>True if the user plays a match, has to wait, or can press anywhere to go on.</summary>
    private bool NeedsNoTarget =>
        MatchBot.CanPlay || IsResultAwaited || LoadingManager.Instance.loading
        || ChestController.instance is { PanelShowing: true }
        || world.FindComponent<FocusTrap>() is not null || world.FindComponent<TitleScreen>() is not null;
}
