using Ratio = Orvane.UI.AspectTransform.AspectTransformRatio;

namespace Orvane.UI;

/// <summary>
/// Sets all <see cref="AspectTransform"/>s to the aspect ratio that is nearest to the screen's. Finds them when it is enabled, or when
/// <see cref="RebuildAspectTransformCollection"/> is called.
/// </summary>
public sealed class AspectTransformManager : Component
{
    /// <summary>Width divided by height, from the names of the ratios.</summary>
    private static readonly (Ratio Ratio, float Aspect)[] aspects = [.. Enum.GetValues<Ratio>().Select(ratio =>
    {
        var numbers = ratio.ToString().Split('_', StringSplitOptions.RemoveEmptyEntries);
        return numbers is [var width, var height] ? (ratio, float.Parse(width) / float.Parse(height)) : default;
    })];

    public Ratio CurrentRatio;

    private Ratio prevRatio;
    private float prevCamAspectRatio;
    private List<AspectTransform> aspectsTransforms = [];

    protected override void OnEnable() => RebuildAspectTransformCollection();

    public void RebuildAspectTransformCollection() => aspectsTransforms = World.FindComponents<AspectTransform>();

    protected override void OnFrame()
    {
        var aspect = World.Screen.Y > 0 ? World.Screen.X / World.Screen.Y : 0;
        if (aspect != prevCamAspectRatio) AspectRatioChanged(prevCamAspectRatio = aspect);
        if (CurrentRatio != prevRatio) SetAspectRatio(prevRatio = CurrentRatio);
    }

    private void AspectRatioChanged(float aspect) => CurrentRatio = aspects.MinBy(shape => MathF.Abs(shape.Aspect - aspect)).Ratio;

    public void SetAspectRatio(Ratio ratio)
    {
        foreach (var placed in aspectsTransforms) placed.CurrentRatio = ratio;
    }
}
