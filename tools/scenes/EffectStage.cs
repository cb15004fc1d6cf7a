using System.Text.Json;

namespace Tools;

/// <summary>
/// Shows a particle effect. The effect's entry "show" in effects.json describes the area in view, the cause of the effect, and its flight.
/// </summary>
public sealed class EffectStage : Component
{
    private static readonly Color[] teamColors = [Color.Html("#f4493f"), Color.Html("#ffd23e")];
    private static readonly Color[] birdColors = [Color.Html("#b9c8ec"), Color.White];

    private string effect = "";
    private Show show = new();

    /// <summary>World time at which the effect starts, in seconds.</summary>
    public double StartTime;

    /// <summary>Ages of the effect, in seconds, at which the sheet of all effects shows it.</summary>
    public float[] Moments => show.at;

    /// <summary>Entry "show" of an effect in effects.json: how scenes for development present the effect.</summary>
    public sealed class Show
    {
        public float[] see = [0, -0.8f, 6]; // the picture's middle (x), lower edge (y) and width
        public float[] at = [0.05f, 0.15f, 0.3f, 0.5f, 0.8f]; // ages of the effect, in seconds, at which the sheet of all effects shows it
        public float ground;  // height of the ground
        public float[]? fly; // velocity (x, y) and gravity; null if the effect doesn't fly
        public string with = "";  // cause of the effect: a sprite, or players such as hero-jump; empty for none
        public string emote = ""; // name of the emote that the effect shows; empty for none
    }

    public static EffectStage Create(string effect, Vector2 place = default) =>
        new SceneObject(effect).At(place.X, place.Y).AddComponent<EffectStage>(stage =>
        {
            using var file = JsonDocument.Parse(Resources.Text("art/effects/effects")!);
            stage.effect = effect;
            if (file.RootElement.GetProperty("effects").GetProperty(effect).TryGetProperty("show", out var show))
                stage.show = JsonRecords.Read<Show>(show.GetRawText());
        });

    /// <param name="viewport">The part of the screen that the picture fills.</param>
    /// <param name="aspect">Width of the picture divided by its height.</param>
    public void AddCamera(Rect viewport, float aspect)
    {
        var height = show.see[2] / aspect;
        Add("Camera", new Vector3(show.see[0], show.see[1] + height / 2, -10)).AddComponent<Camera>(camera =>
        {
            (camera.Orthographic, camera.OrthographicSize) = (true, height / 2);
            (camera.Viewport, camera.Background) = (viewport, Color.Html("#4b3d8f"));
        });
    }

    protected override void OnStart()
    {
        var edge = show.ground - 0.25f;
        Fill(edge + 0.28f, 0.55f, "#2d2b6a");
        Fill(edge - 5, 10, "#2a9d4c");
        Fill(edge - 0.03f, 0.06f, "#e8f4ec");
        StartRoutine(Begin());
    }

    private SceneObject Add(string name, Vector3 place)
    {
        var thing = new SceneObject(name, Transform);
        thing.Transform.LocalPosition = place;
        return thing;
    }

    private void Fill(float y, float height, string color) => Add("Ground", new Vector3(0, y, 0)).AddComponent<SpriteRenderer>(renderer =>
    {
        (renderer.Sprite, renderer.Size, renderer.Color) = (Sprite.White, new Vector2(show.see[2] * 3, height), Color.Html(color));
        renderer.SortingOrder = SpriteLayerHelper.Shadows - 1000;
    });

    private IEnumerator<Wait> Begin()
    {
        while (Clock.Time < StartTime) yield return Wait.NextFrame;
        var source = Add("Source", default);
        if (show.fly is [var x, var y, var gravity])
            source.AddComponent<Flight>(flight => (flight.Velocity, flight.Gravity) = (new Vector2(x, y), gravity));
        if (show.with.StartsWith("hero")) EffectPlayers.Add(show.with, Transform);
        else if (show.with != "") AddCause(source);
        var effect = ParticleEffect.Load(this.effect).AddTo(source, EffectOrder.InFrontOfPlayers, system =>
        {
            if (show.fly is null) EffectOrder.Sort(system);
            if (system.Layer.Pictures.Length == 0) system.Pictures = [Resources.Sprite("Emojis", show.emote)!];
        });
        effect.SetColors("team", teamColors);
        effect.SetColors("bird", birdColors);
        FieldSurface.Tint(effect);
    }

    private void AddCause(SceneObject source)
    {
        var pictures = Resources.Sprites("Effects");
        Sprite[] frames = pictures.TryGetValue(show.with, out var only)
            ? [only]
            : [.. Enumerable.Range(1, 16).Select(frame => pictures[$"{show.with}-{frame}"])];
        var picture = source.AddSprite(frames[0], EffectOrder.InFrontOfPlayers);
        source.AddComponent<BallRotationController>(rotation =>
            (rotation.spriteRenderer, rotation.frames, rotation.enableRotation) = (picture, frames, true));
    }

    /// <summary>Moves its object like a thrown ball, and turns it in the direction of flight.</summary>
    private sealed class Flight : Component
    {
        public Vector2 Velocity;
        public float Gravity;

        private float time;

        protected override void OnFrame()
        {
            time += Clock.Delta;
            Transform.LocalPosition = new Vector3(Velocity.X * time, Velocity.Y * time - Gravity * time * time / 2, 0);
            Transform.LocalRotation = Angles.AroundZ(MathF.Atan2(Velocity.Y - Gravity * time, Velocity.X) * Angles.ToDegrees);
        }
    }
}

/// <summary>Adds players who cause an effect, such as one who lands and raises dust.</summary>
internal static class EffectPlayers
{
    /// <summary>A player's movement: the animation clip, start, speed, gravity, and rotation in degrees.</summary>
    private sealed record Part(int Player, string Clip, Vector2 From = default, Vector2 Speed = default, float Gravity = 0, float Turn = 0);

    private static readonly Dictionary<string, Part[]> scenes = new()
    {
        ["hero-land"] = [new(0, "Landing")],
        ["hero-jump"] = [new(1, "Jumping", new(-0.1f, 0.1f), new(0, 5.5f), 6)],
        ["hero-run"] = [new(1, "Running")],
        ["hero-cheer"] = [new(0, "Winning")],
        ["hero-fall"] = [new(2, "Ragdoll", new(0.3f, 0))],
        ["heroes-hit"] =
        [
            new(2, "Falling", new(0.9f, -1.5f), new(2.6f, 0.8f), Turn: -30),
            new(1, "Tackling", new(-1.9f, -1.75f), new(1.6f, 0)),
        ],
    };

    public static void Add(string scene, Transform stage)
    {
        foreach (var part in scenes[scene])
        {
            var player = ItemCollection.Instance.Players[part.Player];
            var team = ItemCollection.Instance.OfflineTeams[part.Player % 2];
            team.AssignItems();
            var figure = CatalogueSheets.AddPlayer(player, Vector2.Zero, part.Player, part.Clip);
            figure.Wear(team, alternateKit: false);
            figure.Transform.SetParent(stage, keepPlace: false);
            figure.Transform.LocalRotation = Angles.AroundZ(part.Turn);
            figure.Object.AddComponent<Actor>(actor => actor.Part = part);
        }
    }

    private sealed class Actor : Component
    {
        public Part Part = null!;

        private float time;

        protected override void OnFrame()
        {
            time += Clock.Delta;
            Transform.LocalPosition = new Vector3(Part.From + Part.Speed * time - new Vector2(0, Part.Gravity * time * time / 2), 0);
        }
    }
}
