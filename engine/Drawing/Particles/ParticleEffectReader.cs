/*
 * Turns one JSON text into a dictionary of effects by name. The shared curves are read first,
 * because layers refer to them by name. Then a new ParticleLayerReader reads each layer of each
 * effect, so no state passes from one layer to the next.
 */
using System.Text.Json;

namespace Engine;

/// <summary>Reads the particle effects of content/art/effects, where NOTES.md explains the format.</summary>
internal static class ParticleEffectReader
{
    public static Dictionary<string, ParticleEffect> Read(string json)
    {
        using var file = JsonDocument.Parse(json);
        var curves = file.RootElement.GetProperty("curves").EnumerateObject()
            .ToDictionary(static curve => curve.Name, static curve => ReadCurve(curve.Value));
        var effects = new Dictionary<string, ParticleEffect>();
        foreach (var effect in file.RootElement.GetProperty("effects").EnumerateObject())
        {
            // Adds the effect's name to faults, such as the KeyNotFoundException for a layer that
            // names a curve missing from "curves". Faults in the curves themselves arise before
            // this loop and pass without a name.
            try { effects.Add(effect.Name, ReadEffect(effect.Name, effect.Value, curves)); }
            catch (Exception fault) when (fault is FormatException or InvalidOperationException or KeyNotFoundException)
            {
                throw new FormatException($"The effect \"{effect.Name}\": {fault.Message}", fault);
            }
        }
        return effects;
    }

    private static ParticleEffect ReadEffect(string name, JsonElement effect, Dictionary<string, Curve> curves) => new()
    {
        Name = name,
        Loops = effect.TryGetProperty("loop", out var loop) && loop.GetBoolean(),
        Layers = [.. effect.GetProperty("layers").EnumerateArray().Select(layer => new ParticleLayerReader(layer, curves).Read())],
    };

    private static Curve ReadCurve(JsonElement points) =>
        Curve.Straight([.. points.EnumerateArray().Select(static point => (point[0].GetSingle(), point[1].GetSingle()))]);
}
