namespace Orvane.UI;

/// <summary>
/// Base of components that move, turn or scale objects continuously. Each axis changes at a constant rate, or at a rate that follows a sine
/// wave.
/// </summary>
public abstract class TransformChanges : Component
{
    /// <summary>The greatest change per second of a sine wave is this factor * its setting, such as PositionChangeX.</summary>
    internal const float WaveRate = 60;

    /// <summary>Scaled time slows down and stops with the game; unscaled time doesn't.</summary>
    public enum UpdateTimeMode { Scaled = 0, Unscaled = 1 }

    public enum TransformSpace { Local = 0, World = 1 }

    public UpdateTimeMode TimeMode;

    // Example for all axes: the X rotation changes by RotationChangeX * RotationChangeXSpeed per second. If RotationChangeXSin is true, the
    // rate is a sine wave with the amplitude RotationChangeX * WaveRate and the angular speed RotationChangeXSpeed, in radians per second.

    public float RotationChangeX, RotationChangeY, RotationChangeZ; // degrees per second if the speed is 1
    public float RotationChangeXSpeed, RotationChangeYSpeed, RotationChangeZSpeed;
    public bool RotationChangeXSin, RotationChangeYSin, RotationChangeZSin;
    public TransformSpace RotationSpace;

    public float PositionChangeX, PositionChangeXSpeed, PositionChangeY, PositionChangeYSpeed, PositionChangeZ, PositionChangeZSpeed;
    public bool PositionChangeXSin, PositionChangeYSin, PositionChangeZSin;
    public TransformSpace PositionSpace;

    public float ScaleChangeX, ScaleChangeXSpeed, ScaleChangeY, ScaleChangeYSpeed, ScaleChangeZ, ScaleChangeZSpeed; // change of local scale
    public bool ScaleChangeXSin, ScaleChangeYSin, ScaleChangeZSin;

    /// <summary>Duration of this frame in seconds.</summary>
    protected float FrameTime => TimeMode == UpdateTimeMode.Scaled ? Clock.Delta : Clock.RealDelta;

    protected void Turn(Transform transform, float time)
    {
        var turn = new Vector3(
            Step(RotationChangeX, RotationChangeXSpeed, RotationChangeXSin, time),
            Step(RotationChangeY, RotationChangeYSpeed, RotationChangeYSin, time),
            Step(RotationChangeZ, RotationChangeZSpeed, RotationChangeZSin, time));
        if (turn == Vector3.Zero) return;
        if (RotationSpace == TransformSpace.Local) transform.LocalEulerAngles += turn;
        else transform.EulerAngles += turn;
    }

    protected void Move(Transform transform, float time)
    {
        var movement = new Vector3(
            Step(PositionChangeX, PositionChangeXSpeed, PositionChangeXSin, time),
            Step(PositionChangeY, PositionChangeYSpeed, PositionChangeYSin, time),
            Step(PositionChangeZ, PositionChangeZSpeed, PositionChangeZSin, time));
        if (PositionSpace == TransformSpace.Local) transform.LocalPosition += movement;
        else transform.Position += movement;
    }

    protected void Stretch(Transform transform, float time) => transform.LocalScale += new Vector3(
        Step(ScaleChangeX, ScaleChangeXSpeed, ScaleChangeXSin, time),
        Step(ScaleChangeY, ScaleChangeYSpeed, ScaleChangeYSin, time),
        Step(ScaleChangeZ, ScaleChangeZSpeed, ScaleChangeZSin, time));

    private float Step(float change, float speed, bool wave, float time) =>
        change == 0 ? 0 : wave ? change * MathF.Sin((float)(speed * Clock.Time)) * Clock.Delta * WaveRate : change * speed * time;
}

/// <summary>Turns, moves and scales its own object.</summary>
public sealed class LerpTransform : TransformChanges
{
    protected override void OnFrame()
    {
        var time = FrameTime;
        Turn(Transform, time);
        Move(Transform, time);
        Stretch(Transform, time);
    }
}
