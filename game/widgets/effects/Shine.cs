namespace FumbleStar;

/// <summary>
/// Runs a streak of light over a button, a card or a bar, at random intervals or on request: <c>Shine.AddTo(face).Show()</c>.
/// </summary>
public sealed class Shine : InterfaceComponent
{
    private const float DrawnWidth = 420, StreakTime = 0.6f; // width and duration of the animation "shine", in pixels and seconds

    public Vector2 shineTimeMinMax = new(4, 9); // real seconds between two streaks; 0 for streaks on request only

    private SceneObject clip = null!;
    private Routine? streakRoutine;

    /// <summary>Adds a shine that is clipped to the shape of the picture.</summary>
    public static Shine AddTo(Image face)
    {
        var place = new SceneObject("Shine", face.Transform);
        return place.AddComponent<Shine>(shine =>
        {
            shine.clip = new SceneObject("Glass", place.Transform).AddComponent<Image>(glass =>
                (glass.Sprite, glass.Color, glass.CatchesPointers) = (face.Sprite, Color.Clear, false)).FillingParent().Object;
            shine.clip.AddComponent<Mask>();
            var light = Widgets.Box(shine.clip.Transform, "Light");
            new SceneObject("Streak", light).AddComponent<Image>(static streak => streak.CatchesPointers = false);
        }).FillingParent();
    }

    protected override void OnEnable()
    {
        clip.SetActive(false);
        if (shineTimeMinMax.Y > 0) StartRoutine(ShineOnTimer());
    }

    private IEnumerator<Wait> ShineOnTimer()
    {
        while (true)
        {
            yield return Wait.RealSeconds(World.CosmeticRandom.Range(shineTimeMinMax));
            Show();
        }
    }

    public void Show()
    {
        if (Object.ActiveInHierarchy) RestartRoutine(ref streakRoutine, RunStreak());
    }

    private IEnumerator<Wait> RunStreak()
    {
        var (light, size) = ((RectTransform)clip.Transform.Child(0), RectTransform.Size);
        light.LocalScale = new Vector3(size.X / DrawnWidth, 1, 1);
        ((RectTransform)light.Child(0)).SetSize(new Vector2(60, size.Y * 2));
        clip.SetActive(true);
        light.Object.GetOrAddAnimator("shine").SetTrigger("Show");
        yield return Wait.RealSeconds(StreakTime);
        clip.SetActive(false);
    }
}
