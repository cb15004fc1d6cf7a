namespace FumbleStar;

/// <summary>The match of the current scene, available through <see cref="instance"/>.</summary>
public class LevelController : GameplayController
{
    private static LevelController? running; // a named field, as the C# keyword of that name would hide GameplayController.field

    /// <summary>The running match; null if there is none.</summary>
    public static LevelController? instance => running.OrNull();

    protected override void OnWake()
    {
        base.OnWake();
        running = this;
    }

    /// <summary>Starts play without a kick-off.</summary>
    public void StartPlay() => ChangeState(GameState.playing);
}
