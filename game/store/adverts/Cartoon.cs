namespace FumbleStar;

/// <summary>
/// A short animated advert for an invented product. Its motion is a file in content/animations/interface; its sound is one
/// recording.
/// </summary>
public sealed class Cartoon : Component
{
    private const float Length = 8; // seconds that each cartoon lasts

    private AudioSource source = null!;
    private float time;

    /// <param name="screen">Box to play in, 800 x 450 canvas units.</param>
    /// <param name="name">Name such as "fish", for the animation "advert-fish".</param>
    public static Cartoon Create(RectTransform screen, string name)
    {
        var picture = MovingPicture.Build(screen, $"advert-{name}");
        foreach (var letters in picture.GetComponentsInChildren<Label>(includeInactive: true)) letters.Color = Palette.Gold;
        picture.GetOrAddAnimator($"advert-{name}");
        var recording = Resources.Sound($"advert{char.ToUpperInvariant(name[0])}{name[1..]}");
        return picture.AddComponent<Cartoon>(cartoon =>
            cartoon.source = cartoon.Object.AddComponent<AudioSource>(source =>
                (source.Group, source.Clip) = (cartoon.World.Mixer.Effects, recording)));
    }

    public bool Over => time >= Length;
    public float Progress => MathF.Min(1, time / Length);

    public bool Muted
    {
        get => source.Volume == 0;
        set => source.Volume = value ? 0 : 1;
    }

    protected override void OnStart() => source.Play();

    protected override void OnFrame() => time += Clock.RealDelta;

    public void StopSound() => source.Stop();
}
