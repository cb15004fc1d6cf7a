namespace FumbleStar;

/// <summary>Somebody holds a thing of a drawing: wherever his hand goes, its grip goes too. How it turns there is up to its own movement.</summary>
internal sealed class HeldThing : InterfaceComponent
{
    private const float FallTime = 0.15f; // real seconds, to where it was drawn

    public UIPlayerCharacterController By = null!;
    public Vector2 Grip; // from the thing's middle

    private double letGo = double.PositiveInfinity;

    public void LetGo() => letGo = Clock.RealTime;

    protected override void OnLateFrame()
    {
        var held = (float)Math.Clamp(1 - (Clock.RealTime - letGo) / FallTime, 0, 1);
        var way = By.GetComponent<Puppet>()!.Bone("handR")!.Position - RectTransform.ToWorldPoint(new Vector3(RectTransform.Rect.Center + Grip, 0));
        RectTransform.Position += new Vector3(way.X, way.Y, 0) * held;
    }
}
