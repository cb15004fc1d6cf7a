namespace FumbleStar;

public static partial class Widgets
{
    /// <summary>Adds a particle effect to the interface. It has to be started by code, and runs on real time.</summary>
    /// <param name="unit">Pixels on the canvas for each unit of the effect.</param>
    /// <param name="above">Number by which the effect's sorting order is higher than that of the canvas.</param>
    public static ParticleSystem Effect(Transform parent, string name, float unit, int above)
    {
        var canvas = parent.Object.GetComponentInParent<Canvas>()!;
        var place = new SceneObject(name, parent, new Transform());
        place.Transform.LocalScale = new Vector3(unit);
        var effect = ParticleEffect.Load(name).AddTo(place, canvas.SortingOrder + above,
            static system => (system.PlayOnEnable, system.RealTime) = (false, true));
        foreach (var part in place.GetComponentsInChildren<Renderer>()) part.Object.Layer = canvas.Object.Layer;
        return effect;
    }
}
