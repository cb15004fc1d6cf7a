namespace FumbleStar;

/// <summary>Switches on what lies in it one thing a frame when it is first seen, so that a long list makes no picture late. Later all is there at once.</summary>
public sealed class DynamicEnabler : Component
{
    public bool enableSequentially = true;

    private Routine? loading;

    /// <summary>All is there.</summary>
    public bool objectsLoaded { get; private set; }

    protected override void OnEnable() => SetObjects();

    /// <summary>Begins anew with what lies in it now.</summary>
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
