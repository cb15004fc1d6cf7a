namespace Engine;

/// <summary>A layer of a state machine at work.</summary>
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

    /// <summary>Looks for what the present parameters ask for.</summary>
    public abstract void Follow();

    /// <param name="behind">How many seconds ago the wanted moment is.</param>
    public abstract void LayOver(Pose pose, float behind);

    protected bool Holds(Condition[] conditions)
    {
        foreach (var (parameter, value) in conditions)
            if (animator.Parameter(parameter) != value) return false;
        return true;
    }
}
