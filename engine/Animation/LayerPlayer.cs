namespace Engine;

/// <summary>Plays one layer of a state machine.</summary>
internal abstract class LayerPlayer(Animator animator)
{
    protected Animator Animator => animator;

    public static LayerPlayer For(MachineLayer layer, Animator animator) => layer switch
    {
        StateLayer states => new StatePlayer(states, animator),
        OverlayLayer overlays => new OverlayPlayer(overlays, animator),
        _ => throw new ArgumentOutOfRangeException(nameof(layer)),
    };

    public abstract void Advance(double seconds);
    public abstract void Fire(string trigger);

    /// <summary>
    /// Starts states and overlays whose conditions are met by the current parameters. Ends overlays whose conditions are no longer met.
    /// </summary>
    public abstract void ApplyConditions();

    /// <param name="behind">Age of the pose in seconds; 0 for the current pose. Used to interpolate between physics steps.</param>
    public abstract void BlendInto(Pose pose, float behind);

    protected bool Holds(Condition[] conditions)
    {
        foreach (var (parameter, value) in conditions)
            if (animator.Parameter(parameter) != value) return false;
        return true;
    }
}
