namespace FumbleStar;

/// <summary>
/// The running match as all others see it: its state, its ball, and who plays.
/// </summary>
public class GameplayController : Component
{
    public enum GameState { ready = 0, kickoff = 1, playing = 2, touchdown = 3, celebrating = 4, gameEnd = 5 }

    /// <summary>Raised just before <see cref="gameState"/> takes the new value.</summary>
    public static event Action<GameState>? OnGameStateChanged;

    public GameState gameState;
    public LevelSettings levelSetting = new();
    public Ball? ball;

    /// <summary>Team 1 attacks to the right, team 2 to the left.</summary>
    public List<PlayerController> Player1Characters = [], Player2Characters = [];

    /// <summary>The ends of the field: a team scores in the other one's.</summary>
    public Transform? touchDownP1, touchDownP2;

    /// <summary>What characters may catch.</summary>
    public List<SceneObject> trackedAttachables = [];

    /// <summary>Nobody can take the ball at the moment.</summary>
    public bool preventBallCollection;

    public float fieldLength = 30;

    protected override void OnWake() => CollisionLayers.SetUp(World.Physics);

    protected void ChangeState(GameState state)
    {
        OnGameStateChanged?.Invoke(state);
        gameState = state;
    }

    /// <summary>Holds the match while the server is away.</summary>
    public void SuspendApp() => Clock.SetScale(TimeReason.Pause, 0);

    public void ResumeSuspendedApp() => Clock.ClearScale(TimeReason.Pause);

    /// <summary>How far the nearest character of a team is from a place on the field; the field's length when there is none.</summary>
    public float FindClosestPlayerDistance(float xPosition, bool team2)
    {
        var closest = fieldLength;
        foreach (var character in team2 ? Player2Characters : Player1Characters)
            closest = MathF.Min(closest, MathF.Abs(character.anchorRigidbody.Position.X - xPosition));
        return closest;
    }
}
