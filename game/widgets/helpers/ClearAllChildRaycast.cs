namespace FumbleStar;

/// <summary>Lets pointers through all that merely decorates something; its own picture still catches them.</summary>
public sealed class ClearAllChildRaycast : Component
{
    public bool DoOnStart = true;

    protected override void OnStart()
    {
        if (DoOnStart) DisableAllRaycast();
    }

    public void DisableAllRaycast()
    {
        foreach (var graphic in GetComponentsInChildren<Graphic>())
            if (graphic.Object != Object) graphic.CatchesPointers = false;
    }

    /// <summary>All that moves there goes on while the game stands still.</summary>
    public void AllAnimatorUnscaledTime()
    {
        foreach (var animator in GetComponentsInChildren<Animator>()) animator.Time = AnimationTime.Real;
    }
}
