namespace FumbleStar;

/// <summary>Looks after the limbs below it: when one has flown off, all are put back.</summary>
public sealed class FlipAllChild : Component
{
    private List<ResetPosOnHighVelocity> safeLockScripts = [];

    protected override void OnStart()
    {
        safeLockScripts = GetComponentsInChildren<ResetPosOnHighVelocity>(includeInactive: true);
        foreach (var limb in safeLockScripts) limb.OnJointBroke += OnJointBroke;
    }

    public void OnJointBroke()
    {
        foreach (var limb in safeLockScripts) limb.Reset();
    }
}
