namespace FumbleStar;

/// <summary>A force that moves characters, to be changed by developers. The copy in the level's settings changes with it.</summary>
/// <param name="Place">Name of its text field in the developers' panel.</param>
internal sealed record DebugForce(string Place, Func<float> Read, Action<float> Change)
{
    public static readonly DebugForce[] All =
    [
        new("force-run", static () => Of(PlayerState.Running).forwardMovementAcceleration, static value =>
            Of(PlayerState.Running).forwardMovementAcceleration = Level.accelerationForce = value),
        new("force-jump", static () => Of(PlayerState.Jumping).force.Y, static value => Of(PlayerState.Jumping).force.Y = Level.jumpForce = value),
        new("force-tackle", static () => Of(PlayerState.Tackling).force.X, static value => Of(PlayerState.Tackling).force.X = Level.tackleForce = value),
    ];

    private static LevelSettings Level => LevelController.instance!.levelSetting;

    private static OVCharacterStateAction Of(PlayerState state) => Array.Find(CharacterTuning.States.states, action => action.state == state)!;

    public float Value
    {
        get => Read();
        set => Change(value);
    }
}
