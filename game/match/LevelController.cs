namespace FumbleStar;

/// <summary>The match of the present scene, which everybody finds through <see cref="instance"/>.</summary>
public class LevelController : GameplayController
{
    private static LevelController? running; // "field" means the grass here

    /// <summary>Null while no match runs.</summary>
    public static LevelController? instance => running.OrNull();

    protected override void OnWake()
    {
        base.OnWake();
        running = this;
    }

    /// <summary>Lets everybody play.</summary>
    public void StartPlay() => ChangeState(GameState.playing);
}
