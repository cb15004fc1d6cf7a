namespace FumbleStar;

/// <summary>Lets pointers pass through all graphics inside an object. The object's own picture still catches them.</summary>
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

    /// <summary>Runs all animations inside the object on real time, so that they go on while the game is paused.</summary>
    public void AllAnimatorUnscaledTime()
    {
        foreach (var animator in GetComponentsInChildren<Animator>()) animator.Time = AnimationTime.Real;
    }
}
