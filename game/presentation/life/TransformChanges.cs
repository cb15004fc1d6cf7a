namespace Orvane.UI;

/// <summary>
/// Rules by which a transform changes all the time: for each axis a rate, or a wave whose value is added again and again. Its
/// heirs say whose transform that is.
/// </summary>
public abstract class TransformChanges : Component
{
    /// <summary>So often in a second the value of a wave is added, however many frames the screen shows.</summary>
    internal const float WaveRate = 60;

    /// <summary>Whether slow motion and pauses count.</summary>
    public enum UpdateTimeMode { Scaled = 0, Unscaled = 1 }

    public enum TransformSpace { Local = 0, World = 1 }

    public UpdateTimeMode TimeMode;

    // Each change is multiplied with its speed. With Sin the speed is that of a wave, in radians a second.

    public float RotationChangeX, RotationChangeXSpeed, RotationChangeY, RotationChangeYSpeed, RotationChangeZ, RotationChangeZSpeed; // degrees
    public bool RotationChangeXSin, RotationChangeYSin, RotationChangeZSin;
    public TransformSpace RotationSpace;

    public float PositionChangeX, PositionChangeXSpeed, PositionChangeY, PositionChangeYSpeed, PositionChangeZ, PositionChangeZSpeed;
    public bool PositionChangeXSin, PositionChangeYSin, PositionChangeZSin;
    public TransformSpace PositionSpace;

    public float ScaleChangeX, ScaleChangeXSpeed, ScaleChangeY, ScaleChangeYSpeed, ScaleChangeZ, ScaleChangeZSpeed; // always local
    public bool ScaleChangeXSin, ScaleChangeYSin, ScaleChangeZSin;

    /// <summary>Seconds that this frame stands for.</summary>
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
        var way = new Vector3(
            Step(PositionChangeX, PositionChangeXSpeed, PositionChangeXSin, time),
            Step(PositionChangeY, PositionChangeYSpeed, PositionChangeYSin, time),
            Step(PositionChangeZ, PositionChangeZSpeed, PositionChangeZSin, time));
        if (PositionSpace == TransformSpace.Local) transform.LocalPosition += way;
        else transform.Position += way;
    }

    protected void Stretch(Transform transform, float time) => transform.LocalScale += new Vector3(
        Step(ScaleChangeX, ScaleChangeXSpeed, ScaleChangeXSin, time),
        Step(ScaleChangeY, ScaleChangeYSpeed, ScaleChangeYSin, time),
        Step(ScaleChangeZ, ScaleChangeZSpeed, ScaleChangeZSin, time));

    private float Step(float change, float speed, bool wave, float time) =>
        change == 0 ? 0 : wave ? change * MathF.Sin((float)(speed * Clock.Time)) * Clock.Delta * WaveRate : change * speed * time;
}

/// <summary>Turns, moves and stretches its own object.</summary>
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
