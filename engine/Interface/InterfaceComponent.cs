namespace Engine;

/// <summary>Base of components whose object has a <see cref="RectTransform"/>.</summary>
public abstract class InterfaceComponent : Component
{
    public RectTransform RectTransform => (RectTransform)Object.Transform;
}
