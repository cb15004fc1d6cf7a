namespace Orvane.UI;

/// <summary>Places its object as the shape of the screen asks for: each shape has a full set of values.</summary>
public sealed class AspectTransform : Component
{
    /// <summary>Shapes of screens; the names tell width and height.</summary>
    public enum AspectTransformRatio { _16_9 = 1, _4_3 = 2 }

    /// <summary>The values for one shape. Those from sizeDelta to pivot count for interface rectangles only.</summary>
    public sealed class AspectTransformData
    {
        public AspectTransformRatio ratio;
        public Vector3 localPosition;
        public Vector2 sizeDelta, anchorMin, anchorMax, anchoredPosition, pivot;
        public Quaternion localRotation = Quaternion.Identity;
        public Vector3 localScale = Vector3.One;
    }

    public AspectTransformRatio CurrentRatio;
    public List<AspectTransformData> transformAspects = [];

    private AspectTransformRatio prevRatio;

    protected override void OnFrame()
    {
        if (CurrentRatio == prevRatio) return;
        prevRatio = CurrentRatio;
        GetTransformSettings();
    }

    /// <summary>Takes the place that belongs to the present shape, if there is one.</summary>
    public void GetTransformSettings()
    {
        if (transformAspects.Find(data => data.ratio == CurrentRatio) is not { } wanted) return;
        (Transform.LocalPosition, Transform.LocalRotation) = (wanted.localPosition, wanted.localRotation);
        if (Transform is RectTransform rect)
        {
            (rect.SizeDelta, rect.AnchorMin, rect.AnchorMax) = (wanted.sizeDelta, wanted.anchorMin, wanted.anchorMax);
            (rect.AnchoredPosition, rect.Pivot) = (wanted.anchoredPosition, wanted.pivot);
        }
        Transform.LocalScale = wanted.localScale;
    }

    /// <summary>Keeps the present place for the present shape.</summary>
    public void SetTransformSettings()
    {
        var data = transformAspects.Find(data => data.ratio == CurrentRatio);
        if (data is null) transformAspects.Add(data = new AspectTransformData { ratio = CurrentRatio });
        (data.localPosition, data.localRotation, data.localScale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        if (Transform is not RectTransform rect) return;
        (data.sizeDelta, data.anchorMin, data.anchorMax) = (rect.SizeDelta, rect.AnchorMin, rect.AnchorMax);
        (data.anchoredPosition, data.pivot) = (rect.AnchoredPosition, rect.Pivot);
    }
}
