namespace FumbleStar;

/// <summary>Camera flashes in the stands, more of them while the crowd cheers.</summary>
public sealed class CameraFlashes : Component
{
    private const float CalmRate = 3, CheeringRate = 45; // flashes per second

    private static readonly Vector3 standsCenter = new(0, 1.6f, 12);

    private ParticleSystem flashes = null!;

    public static void Add(int order) =>
        new SceneObject("Flashes") { Transform = { Position = standsCenter } }.AddComponent<CameraFlashes>(cameras =>
            cameras.flashes = ParticleEffect.Load("Flashes").AddTo(cameras.Object, order));

    protected override void OnFrame() => flashes.Rate = CrowdController.instance is { IsCheering: true } ? CheeringRate : CalmRate;
}
