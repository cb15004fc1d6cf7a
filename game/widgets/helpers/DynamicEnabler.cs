namespace FumbleStar;

/// <summary>
/// Activates its children one per frame when it is first shown, so that a long list causes no stutter. Later, all appear at once.
/// The game doesn't use it: <see cref="CardStrip"/> holds its long rows of cards.
/// </summary>
public sealed class DynamicEnabler : Component
{
    public bool enableSequentially = true;

    private Routine? loading;

    /// <summary>True when all children are active.</summary>
    public bool objectsLoaded { get; private set; }

    protected override void OnEnable() => SetObjects();

    /// <summary>Activates all current children, either one per frame or at once.</summary>
    public void SetObjects()
    {
        if (!Object.ActiveInHierarchy) return;
        SceneObject[] managedObjects = [.. Enumerable.Range(0, Transform.ChildCount).Select(i => Transform.Child(i).Object)];
        objectsLoaded = !enableSequentially;
        foreach (var thing in managedObjects) thing.SetActive(objectsLoaded);
        if (!objectsLoaded) RestartRoutine(ref loading, DelayEnableObjects(managedObjects));
    }

    private IEnumerator<Wait> DelayEnableObjects(SceneObject[] managedObjects)
    {
        foreach (var thing in managedObjects)
        {
            thing.OrNull()?.SetActive(true);
            yield return Wait.EndOfFrame;
        }
        (objectsLoaded, enableSequentially) = (true, false);
    }
}
