namespace Orvane.UI;

/// <summary>Sets its object's position, size and scale for the aspect ratio of the screen. Each ratio has its own values.</summary>
public sealed class AspectTransform : Component
{
    /// <summary>Aspect ratios, named by width and height.</summary>
    public enum AspectTransformRatio { _16_9 = 1, _4_3 = 2 }

    /// <summary>Values for one aspect ratio. Those from sizeDelta to pivot only apply to interface rectangles.</summary>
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

    /// <summary>Applies the values that are stored for the current aspect ratio, if there are any.</summary>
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

    /// <summary>Stores the present transform as the values for the current aspect ratio.</summary>
    public void SetTransformSettings()
    {
        var data = transformAspects.Find(data => data.ratio == CurrentRatio);
        if (data is null) transformAspects.Add(data = new AspectTransformData { ratio = CurrentRatio });
        (data.localPosition, data.localRotation) = (Transform.LocalPosition, Transform.LocalRotation);
        data.localScale = Transform.LocalScale;
        if (Transform is not RectTransform rect) return;
        (data.sizeDelta, data.anchorMin, data.anchorMax) = (rect.SizeDelta, rect.AnchorMin, rect.AnchorMax);
        (data.anchoredPosition, data.pivot) = (rect.AnchoredPosition, rect.Pivot);
    }
}
