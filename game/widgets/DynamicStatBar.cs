namespace Orvane.UI;

/// <summary>
/// A bar of several sections, such as a player's skill and what training would add to it. The sections fill one after another.
/// </summary>
public sealed class DynamicStatBar : InterfaceComponent
{
    public float speed = 1; // sections filled per second

    public readonly List<StatBarSection> Sections = [];

    private Transform sectionLayer = null!;
    private float lastX; // start of the next section, in percent of the whole bar
    private Routine? drawRoutine;

    protected override void OnWake() => sectionLayer = Widgets.Layer(Transform, "Sections").Transform;

    /// <param name="percent">Length of the section, in percent of the whole bar.</param>
    /// <param name="filled">Part of the section that is filled before the animation, in percent of the whole bar.</param>
    public void AddSection(float percent, Sprite? sprite, float filled = 0)
    {
        var image = new SceneObject("Section", sectionLayer).AddComponent<Image>().FillingParent();
        image.Transform.SetAsFirstSibling(); // drawn behind the earlier sections, so that no gap shows between them
        (image.Sprite, image.Style, image.CatchesPointers) = (sprite, ImageStyle.FilledHorizontal, false);
        Sections.Add(image.Object.AddComponent<StatBarSection>(section =>
            (section.image, section.lastX, section.percent, section.currentFill, section.speed) = (image, lastX, percent, filled, speed)));
        lastX += percent;
    }

    public void ClearSections()
    {
        foreach (var section in Sections) section.Object.Destroy();
        Sections.Clear();
        lastX = 0;
    }

    /// <summary>Fills all sections one after another. In a hidden bar, they are full at once.</summary>
    public void DrawStatBar()
    {
        if (Object.ActiveInHierarchy) RestartRoutine(ref drawRoutine, FillInTurn());
        else FillAtOnce();
    }

    private IEnumerator<Wait> FillInTurn()
    {
        foreach (var section in Sections)
        {
            section.LerpToTarget();
            while (section.isLerping) yield return Wait.NextFrame;
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        FillAtOnce();
    }

    private void FillAtOnce()
    {
        foreach (var section in Sections) section.currentFill = section.percent;
    }
}

/// <summary>One section of a <see cref="DynamicStatBar"/>.</summary>
public sealed class StatBarSection : Component
{
    public Image image = null!;
    public float lastX, percent; // start and length, in percent of the whole bar
    public float speed;          // sections filled per second

    /// <summary>Filled length, in percent of the whole bar.</summary>
    public float currentFill
    {
        get;
        set
        {
            field = value;
            image.FillAmount = value > 0 ? (lastX + value) / 100 : 0;
        }
    }

    public bool isLerping { get; private set; }

    public void LerpToTarget() => isLerping = true;

    protected override void OnFrame()
    {
        if (!isLerping) return;
        currentFill = MathF.Min(percent, currentFill + percent * speed * Clock.RealDelta);
        isLerping = currentFill < percent;
    }
}
