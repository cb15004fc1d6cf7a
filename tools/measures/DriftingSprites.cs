namespace Tools;

/// <summary>Benchmark scene: 3000 sprites from eight atlas pages move over the screen, and nothing else happens.</summary>
internal static class DriftingSprites
{
    public static readonly Vector2 ScreenSize = new(1280, 720);

    private const int Sprites = 3000, Atlases = 8;
    private const float PictureSize = 32;
    private static readonly string[] sheets =
        ["Parts", "Effects", "Interface", "Emojis", "MenuGameplay", "TeamEmblems", "Flags", "Badges", "Levels", "Crowd"];

    private sealed class Drifting : Component
    {
        public Vector3 Velocity;

        protected override void OnFrame()
        {
            var place = Transform.LocalPosition + Velocity * Clock.Delta;
            if (MathF.Abs(place.X) > ScreenSize.X / 2) Velocity.X = -Velocity.X;
            if (MathF.Abs(place.Y) > ScreenSize.Y / 2) Velocity.Y = -Velocity.Y;
            Transform.LocalPosition = place;
        }
    }

    public static World Open(IPainter painter)
    {
        var world = new World { Painter = painter, Screen = ScreenSize };
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>(camera =>
        {
            camera.Orthographic = true;
            camera.OrthographicSize = ScreenSize.Y / 2;
        });
        var pages = sheets.SelectMany(sheet => Resources.Sprites(sheet).Values).Where(sprite => sprite.SliceBorders == Vector4.Zero)
            .GroupBy(sprite => sprite.Texture).Take(Atlases).Select(page => page.ToArray()).ToArray();
        if (pages.Length < Atlases)
            throw new InvalidOperationException($"Needs {Atlases} pages of sprites, but there are only {pages.Length}.");

        var chance = new SeededRandom(1);
        for (var i = 0; i < Sprites; i++)
        {
            var page = i % Atlases;
            var sprite = chance.Pick(pages[page]);
            var place = ScreenSize * new Vector2(chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f));
            var thing = new SceneObject(sprite.Name).At(place.X, place.Y);
            var area = sprite.TrimmedRect.Width * sprite.TrimmedRect.Height;
            thing.Transform.LocalScale = new Vector3(PictureSize / MathF.Sqrt(area) * sprite.UnitsPerWorldUnit);
            thing.Transform.LocalRotation = Angles.AroundZ(chance.Range(0f, 360f));
            thing.AddComponent<Drifting>(drifting => drifting.Velocity = new Vector3(chance.Range(-60f, 60f), chance.Range(-60f, 60f), 0));
            thing.AddComponent<SpriteRenderer>(renderer =>
            {
                renderer.Sprite = sprite;
                renderer.SortingOrder = page;
            });
        }
        return world;
    }
}
