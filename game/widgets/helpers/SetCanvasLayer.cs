namespace FumbleStar;

/// <summary>Sets the sorting layer and order of a canvas.</summary>
public sealed class SetCanvasLayer : Component
{
    public string sortingLayerName = SortingLayers.Default;
    public int sortingOrder;
    public bool setOnAwake, setOnEnable, setOnStart;

    protected override void OnWake() => Set(setOnAwake);
    protected override void OnEnable() => Set(setOnEnable);
    protected override void OnStart() => Set(setOnStart);

    private void Set(bool now)
    {
        if (now) SetLayer(sortingLayerName, sortingOrder);
    }

    public void SetLayer(string layer, int order)
    {
        if (GetComponent<Canvas>() is { } canvas) (canvas.SortingLayer, canvas.SortingOrder) = (layer, order);
    }
}
