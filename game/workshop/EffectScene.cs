using System.Numerics;
using System.Text.Json;
using Engine;

namespace FumbleStar;

/// <summary>
/// A scene for each particle effect, such as "effect-Explosion", on the stage that the effects' file describes under
/// "show": what the camera sees, and how the source flies. Compare its moments with the sheet beside the file:
/// --strip 0:1:5:FILE.png
/// </summary>
public static class EffectScene
{
    private static readonly Color[] teamColors = [Color.Html("#f4493f"), Color.Html("#ffd23e")];
    private static readonly Color[] birdColors = [Color.Html("#b9c8ec"), Color.White];
    private static readonly Color surface = Color.Html("#35b552");

    public static void Register(World world)
    {
        foreach (var name in ParticleEffect.Names) world.Scenes.Register($"effect-{name}", _ => Build(name));
    }

    private static void Build(string name)
    {
        using var file = JsonDocument.Parse(Resources.Text("art/effects/effects")!);
        var effect = file.RootElement.GetProperty("effects").GetProperty(name);
        var show = effect.GetProperty("show");
        var (middle, bottom, width) = (show.GetProperty("see")[0].GetSingle(), show.GetProperty("see")[1].GetSingle(), show.GetProperty("see")[2].GetSingle());
        var height = width * 9 / 16;
        new SceneObject("Camera").At(middle, bottom + height / 2, -10).AddComponent<Camera>(camera =>
        {
            camera.Orthographic = true;
            camera.OrthographicSize = height / 2;
            camera.Background = Color.Html("#4b3d8f");
        });
        Fill(middle, -5.25f, width * 2, 10, "#2a9d4c");
        Fill(middle, -0.28f, width * 2, 0.06f, "#e8f4ec");

        var source = new SceneObject(name);
        if (show.TryGetProperty("fly", out var fly))
            source.AddComponent<Flight>(flight => (flight.Velocity, flight.Gravity) = (new Vector2(fly[0].GetSingle(), fly[1].GetSingle()), fly[2].GetSingle()));
        if (show.TryGetProperty("with", out var cause) && Picture(cause.GetString()!) is { } picture)
            source.AddComponent<SpriteRenderer>(renderer => renderer.Sprite = picture);
        var layers = effect.GetProperty("layers");
        ParticleEffect.Load(name).AddTo(source, order: 0, system =>
        {
            var tint = layers.EnumerateArray().First(layer => layer.GetProperty("name").GetString() == system.Layer.Name).TryGetProperty("tint", out var value) ? value.ToString() : "";
            system.StartColors = tint switch { "team" => teamColors, "bird" => birdColors, "surface" => [surface], _ => null };
            if (system.Layer.Pictures.Length == 0) system.Pictures = [Resources.Sprite("Emojis", show.GetProperty("emote").GetString()!)!];
        });
    }

    private static Sprite? Picture(string cause) => cause.StartsWith("ball") ? Resources.Sprite("Effects", cause + "-1") : cause.StartsWith("pigeon") ? Resources.Sprite("Effects", cause) : null;

    private static void Fill(float x, float y, float width, float height, string color) =>
        new SceneObject("Ground").At(x, y).AddComponent<SpriteRenderer>(renderer =>
        {
            renderer.Sprite = Sprite.White;
            renderer.Size = new Vector2(width, height);
            renderer.Color = Color.Html(color);
            renderer.SortingOrder = -100;
        });

    /// <summary>Flies as a thrown ball does, from where it is.</summary>
    private sealed class Flight : Component
    {
        public Vector2 Velocity;
        public float Gravity;

        protected override void OnFrame()
        {
            var time = (float)Clock.Time;
            Transform.Position = new Vector3(Velocity.X * time, Velocity.Y * time - Gravity * time * time / 2, 0);
        }
    }
}
