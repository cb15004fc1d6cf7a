namespace FumbleStar;

/// <summary>A movement force that developers can change in the debug panel. The copy in the match settings changes with it.</summary>
/// <param name="Field">Name of its text field in the panel.</param>
internal sealed record DebugForce(string Field, Func<float> Read, Action<float> Change)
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
