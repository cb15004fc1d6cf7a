namespace Engine;

/// <summary>
/// Places its active children side by side, or from top to bottom, and grows with them around its pivot. The children keep their sizes.
/// Updated once a frame before drawing, or at once by <see cref="UpdateAll"/>.
/// </summary>
public sealed class StackLayout : InterfaceComponent
{
    /// <summary>True to place the children from top to bottom, aligned on the left.</summary>
    public bool Vertical { get; set; }

    public float Spacing { get; set; }

    /// <summary>Places the children of all stacks in a world. Call this before reading positions that depend on recent changes.</summary>
    public static void UpdateAll(World world)
    {
        foreach (var stack in world.Stacks) stack.PlaceChildren();
    }

    protected override void OnEnable() => World.Stacks.Add(this);
    protected override void OnDisable() => World.Stacks.Remove(this);

    private void PlaceChildren()
    {
        var (axis, end) = (Vertical ? Axis.Vertical : Axis.Horizontal, 0f);
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.Child(i) is not RectTransform { Object.ActiveSelf: true } child) continue;
            child.Object.GetComponent<StackLayout>()?.PlaceChildren(); // its size is needed here
            if (Vertical) child.SetInset(Axis.Horizontal, 0, child.Size.X);
            child.SetInset(axis, end, child.Size.Along(axis));
            end += child.Size.Along(axis) + Spacing;
        }
        RectTransform.SetSize(axis, Math.Max(0, end - Spacing));
    }
}
