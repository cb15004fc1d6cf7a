namespace FumbleStar;

/// <summary>Keeps the grip of a drawn object in a figure's right hand. Its rotation comes from its own animation.</summary>
internal sealed class HeldObject : InterfaceComponent
{
    private const float FallTime = 0.15f; // real seconds for the way back to its drawn place

    public UIPlayerCharacterController Holder = null!;
    public Vector2 Grip; // pixels from the object's middle

    private double releaseTime = double.PositiveInfinity;

    public void Release() => releaseTime = Clock.RealTime;

    protected override void OnLateFrame()
    {
        var held = (float)Math.Clamp(1 - (Clock.RealTime - releaseTime) / FallTime, 0, 1);
        var way = Holder.GetComponent<Puppet>()!.Bone("handR")!.Position - RectTransform.ToWorldPoint(new Vector3(RectTransform.Rect.Center + Grip, 0));
        RectTransform.Position += new Vector3(way.X, way.Y, 0) * held;
    }
}
