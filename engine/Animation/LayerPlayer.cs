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

    /// <summary>Changes the state or the overlays if the conditions on the present parameters ask for it.</summary>
    public abstract void ApplyConditions();

    /// <param name="behind">Seconds before the present moment at which the pose is wanted.</param>
    public abstract void BlendInto(Pose pose, float behind);

    protected bool Holds(Condition[] conditions)
    {
        foreach (var (parameter, value) in conditions)
            if (animator.Parameter(parameter) != value) return false;
        return true;
    }
}
