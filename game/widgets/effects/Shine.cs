namespace FumbleStar;

/// <summary>
/// Runs a streak of light over a button, a card or a bar, at random intervals or on request: <c>Shine.Over(face).Show()</c>.
/// </summary>
public sealed class Shine : InterfaceComponent
{
    private const float DrawnWidth = 420, Length = 0.6f; // of the movement "shine", in seconds

    public Vector2 shineTimeMinMax = new(4, 9); // real seconds between two streaks; 0 for streaks on request only

    private SceneObject glass = null!;
    private Routine? running;

    /// <summary>Adds a shine that is clipped to the shape of the picture.</summary>
    public static Shine Over(Image face)
    {
        var place = new SceneObject("Shine", face.Transform);
        return place.AddComponent<Shine>(shine =>
        {
            shine.glass = new SceneObject("Glass", place.Transform).AddComponent<Image>(glass => (glass.Sprite, glass.Color, glass.CatchesPointers) = (face.Sprite, Color.Clear, false)).Filling().Object;
            shine.glass.AddComponent<Mask>();
            var light = Widgets.Box(shine.glass.Transform, "Light");
            new SceneObject("Streak", light).AddComponent<Image>(static streak => streak.CatchesPointers = false);
        }).Filling();
    }

    protected override void OnEnable()
    {
        glass.SetActive(false);
        if (shineTimeMinMax.Y > 0) StartRoutine(ShineOnTimer());
    }

    private IEnumerator<Wait> ShineOnTimer()
    {
        while (true)
        {
            yield return Wait.RealSeconds(World.ShowChance.Range(shineTimeMinMax));
            Show();
        }
    }

    public void Show()
    {
        if (Object.ActiveInHierarchy) RestartRoutine(ref running, Run());
    }

    private IEnumerator<Wait> Run()
    {
        var (light, size) = ((RectTransform)glass.Transform.Child(0), RectTransform.Size);
        light.LocalScale = new Vector3(size.X / DrawnWidth, 1, 1);
        ((RectTransform)light.Child(0)).SetSize(new Vector2(60, size.Y * 2));
        glass.SetActive(true);
        light.Object.MovesLike("shine").SetTrigger("Show");
        yield return Wait.RealSeconds(Length);
        glass.SetActive(false);
    }
}
