namespace FumbleStar;

/// <summary>Looks after the limbs below it: when one has flown off, all are put back. It can also turn its figure round.</summary>
public sealed class FlipAllChild : Component
{
    /// <summary>Things that turn once more, so that they keep facing where they did.</summary>
    public Transform[] ReflipTransforms = [];

    public event Action? OnFlipCharacter;

    private List<ResetPosOnHighVelocity> safeLockScripts = [];

    protected override void OnStart() => Init();

    public void Init()
    {
        foreach (var limb in safeLockScripts) limb.OnJointBroke -= OnJointBroke;
        safeLockScripts = GetComponentsInChildren<ResetPosOnHighVelocity>(includeInactive: true);
        foreach (var limb in safeLockScripts) limb.OnJointBroke += OnJointBroke;
    }

    public void OnJointBroke()
    {
        foreach (var limb in safeLockScripts) limb.Reset();
    }

    /// <summary>Turns by half a turn about the upright axis; not while the character lies.</summary>
    public bool Rotate180()
    {
        if (GetComponentInParent<PlayerController>() is { state: PlayerState.Ragdoll }) return false;
        TurnRound(Transform);
        foreach (var other in ReflipTransforms) TurnRound(other);
        OnFlipCharacter?.Invoke();
        return true;
    }

    private static void TurnRound(Transform transform) => transform.LocalEulerAngles += new Vector3(0, 180, 0);
}
