namespace FumbleStar;

/// <summary>
/// Shows objects one after another: the rows of a list, the tiles of a page, a row of stars. It can also hide them, the last one first.
/// Runs on real time.
/// </summary>
public sealed class UI_DelayEnabler : Component
{
    private const float StartScale = 0.8f, PopTime = 0.3f, FadeTime = 0.08f;

    public List<SceneObject> gameObjects = [];
    public float delayPerObject = 0.05f; // real seconds between two objects
    public bool CollectChildrenOnAwake;  // adds the children to gameObjects when this component wakes
    public bool CollectChildrenOnEnabled; // replaces gameObjects with the children whenever this component is enabled
    public bool CollectChildOfChild;     // collects the first child of each child instead of the child itself
    public bool CollectOnlyActiveChild;
    public bool turnOffInstead;
    public bool reverseOrder;
    public bool DoOnEnable;
    public bool ignoreFirstDelay = true; // shows the first object without a delay, unless reverseOrder is set

    private readonly List<(CanvasGroup Thing, Vector3 Size, float Alpha)> animated = [];
    private (double Time, int Turn)? firstPop;

    protected override void OnWake()
    {
        if (CollectChildrenOnAwake) Collect(CollectOnlyActiveChild, CollectChildOfChild);
    }

    protected override void OnEnable()
    {
        if (CollectChildrenOnEnabled)
        {
            gameObjects.Clear();
            Collect(CollectOnlyActiveChild, CollectChildOfChild);
        }
        if (DoOnEnable) Run();
    }

    /// <summary>Adds all children to <see cref="gameObjects"/>.</summary>
    public void CollectChild() => Collect(onlyActive: false, childOfChild: false);

    private void Collect(bool onlyActive, bool childOfChild)
    {
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i).Object;
            if (onlyActive && !child.ActiveSelf) continue;
            if (!childOfChild) gameObjects.Add(child);
            else if (child.Transform.ChildCount > 0) gameObjects.Add(child.Transform.Child(0).Object);
        }
    }

    // --- Objects in the list ---

    public void Run()
    {
        if (turnOffInstead)
        {
            HideUpEverythingWithDelay();
            return;
        }
        HideEverything();
        ShowUpEverythingWithDelay();
    }

    public void HideEverything()
    {
        foreach (var thing in gameObjects) thing.OrNull()?.SetActive(false);
    }

    public void ShowUpEverythingWithDelay() => StartRoutine(Reveal());
    public void HideUpEverythingWithDelay() => StartRoutine(Hide());

    private IEnumerator<Wait> Reveal()
    {
        var things = gameObjects.ToArray();
        if (reverseOrder) Array.Reverse(things);
        for (var i = 0; i < things.Length; i++)
        {
            if (i > 0 || reverseOrder || !ignoreFirstDelay) yield return Wait.RealSeconds(delayPerObject);
            if (things[i].OrNull() is not { } thing) continue;
            thing.SetActive(true);
            Pop(thing, 0);
        }
    }

    private IEnumerator<Wait> Hide()
    {
        yield return Wait.RealSeconds(delayPerObject);
        foreach (var thing in gameObjects.AsEnumerable().Reverse().ToArray())
        {
            yield return Wait.RealSeconds(delayPerObject);
            thing.OrNull()?.SetActive(false);
        }
    }

    // --- Objects that are active already ---

    /// <summary>
    /// Makes an active object pop up in its turn. Only objects that are passed in the same frame as the first object are animated. Later
    /// objects, such as rows to which the user scrolls, appear at once.
    /// </summary>
    /// <param name="turn">Position of the object in the order in which the objects appear.</param>
    public void Enable(SceneObject thing, int turn)
    {
        firstPop ??= (Clock.RealTime, turn);
        if (Clock.RealTime == firstPop.Value.Time) Pop(thing, Math.Max(0, turn - firstPop.Value.Turn) * delayPerObject);
    }

    private void Pop(SceneObject thing, float delay)
    {
        var group = thing.GetOrAddComponent<CanvasGroup>();
        if (animated.FindIndex(known => known.Thing == group) is >= 0 and var before) // completes an animation that has not ended
        {
            (thing.Transform.LocalScale, group.Alpha) = (animated[before].Size, animated[before].Alpha);
            animated.RemoveAt(before);
        }
        var (size, alpha) = (thing.Transform.LocalScale, group.Alpha);
        animated.Add((group, size, alpha));
        (thing.Transform.LocalScale, group.Alpha) = (StartScale * size, 0);
        World.Tweens.Scale(thing.Transform, size, PopTime).Ease(Curve.OutBack).After(delay).OnRealTime();
        World.Tweens.Value(group, 0, alpha, FadeTime, seen => group.Alpha = seen).After(delay).OnRealTime();
    }

    /// <summary>Completes all animations, so that nothing is half visible when the object is enabled again.</summary>
    protected override void OnDisable()
    {
        foreach (var (thing, size, alpha) in animated)
            if (!thing.Destroyed) (thing.Transform.LocalScale, thing.Alpha) = (size, alpha);
        animated.Clear();
    }
}
