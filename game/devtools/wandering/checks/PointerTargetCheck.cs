namespace FumbleStar;

/// <summary>Users of a mouse or touch screen must always find something to press, even where a key has led them.</summary>
public sealed class PointerTargetCheck(World world) : GameCheck(patience: 10)
{
    private const double CheckInterval = 0.5; // seconds between two checks, as they are slow

    private readonly VirtualHand finger = new(world, static _ => { }, Device.Touch);
    private string? wrong;
    private double next;

    protected override string? Check(double now)
    {
        if (now < next) return wrong;
        next = now + CheckInterval;
        return wrong = NeedsNoTarget || finger.VisibleControls().Count > 0 ? null : $"nothing can be pressed under {world.Interface.TopmostAt(world.Screen / 2)?.Object.Path}";
    }

    /// <summary>
    /// True if a match has ended, but its result isn't there yet. A late server keeps all players on the field for a while.
    /// </summary>
    private bool IsResultAwaited => SimulatedSession.Match is { gameState: GameState.gameEnd, miniGameMode: false }
        && world.Scenes.Find(SceneNames.Results) is null;

    /// <summary>True if the user has nothing to press yet, or can press anywhere to go on.</summary>
    private bool NeedsNoTarget => MatchBot.CanPlay || IsResultAwaited || LoadingManager.Instance.loading || ChestController.instance is { PanelShowing: true }
        || world.FindComponent<FocusTrap>() is not null || world.FindComponent<TitleShow>() is not null;
}
