namespace FumbleStar;

/// <summary>
/// Lets things come one after another: the rows of a list, the tiles of a page, a row of stars. They can also go like that, the last one first.
/// It runs on real time.
/// </summary>
public sealed class UI_DelayEnabler : Component
{
    private const float SizeAtFirst = 0.8f, PopTime = 0.3f, FadeTime = 0.08f;

    public List<SceneObject> gameObjects = [];
    public float delayPerObject = 0.05f; // real seconds
    public bool CollectChildrenOnAwake;  // what lies in it joins the list,
    public bool CollectChildrenOnEnabled; // or is the list, found anew each time
    public bool CollectChildOfChild;     // the first thing in each of these instead
    public bool CollectOnlyActiveChild;
    public bool turnOffInstead;
    public bool reverseOrder;
    public bool DoOnEnable;
    public bool ignoreFirstDelay = true; // the first one is there at once

    private readonly List<(CanvasGroup Thing, Vector3 Size, float Alpha)> coming = [];
    private (double Time, int Turn)? begun;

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

    /// <summary>All that lies in it joins the list.</summary>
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

    // --- The list ---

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

    // --- Things that are there already, and come into sight ---

    /// <param name="turn">Its place in the order. What comes later than the first ones, as when somebody scrolls, is just there.</param>
    public void Enable(SceneObject thing, int turn)
    {
        begun ??= (Clock.RealTime, turn);
        if (Clock.RealTime == begun.Value.Time) Pop(thing, Math.Max(0, turn - begun.Value.Turn) * delayPerObject);
    }

    private void Pop(SceneObject thing, float delay)
    {
        var group = thing.GetOrAddComponent<CanvasGroup>();
        if (coming.FindIndex(known => known.Thing == group) is >= 0 and var before) // perhaps only half there
        {
            (thing.Transform.LocalScale, group.Alpha) = (coming[before].Size, coming[before].Alpha);
            coming.RemoveAt(before);
        }
        var (size, alpha) = (thing.Transform.LocalScale, group.Alpha);
        coming.Add((group, size, alpha));
        (thing.Transform.LocalScale, group.Alpha) = (SizeAtFirst * size, 0);
        World.Tweens.Scale(thing.Transform, size, PopTime).Ease(Curve.OutBack).After(delay).OnRealTime();
        World.Tweens.Value(group, 0, alpha, FadeTime, seen => group.Alpha = seen).After(delay).OnRealTime();
    }

    /// <summary>Whoever leaves before all have come finds them when he is back.</summary>
    protected override void OnDisable()
    {
        foreach (var (thing, size, alpha) in coming)
            if (!thing.Destroyed) (thing.Transform.LocalScale, thing.Alpha) = (size, alpha);
        coming.Clear();
    }
}
