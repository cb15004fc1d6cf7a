namespace Tools;

/// <summary>
/// A scene for each particle effect, such as "effect-Explosion", and a sheet that shows each effect at five ages. For other ages of one
/// effect, start its scene with --strip 0:1:5:FILE.png
/// </summary>
public static class EffectScene
{
    /// <summary>
    /// Seconds from the start of the scene until the sheet is drawn. Each copy of an effect has then reached the age that it shows.
    /// </summary>
    public const float SheetTime = 8;

    private const int Columns = 3, Moments = 5, Gap = 6;
    private static readonly Vector2 cell = new(246, 176);

    /// <summary>Size in pixels of the sheet with all effects.</summary>
    public static Vector2 SheetSize()
    {
        var rows = (ParticleEffect.Names.Count() + Columns - 1) / Columns;
        return new Vector2(Columns * (Moments * (cell.X + Gap) + Gap), rows * (cell.Y + Gap)) + new Vector2(Gap);
    }

    public static void Register(World world)
    {
        foreach (var name in ParticleEffect.Names)
        {
            world.Scenes.Register($"effect-{name}", _ =>
                EffectStage.Create(name).AddCamera(new Rect(0, 0, 1, 1), World.Current.Screen.X / World.Current.Screen.Y));
        }
    }

    /// <summary>
    /// Shows each effect at several ages. Copies with a higher age start earlier, so that all reach their ages at <see cref="SheetTime"/>.
    /// </summary>
    public static void DrawSheet()
    {
        var (number, size) = (0, SheetSize());
        foreach (var name in ParticleEffect.Names)
        {
            var (column, row) = (number % Columns, number / Columns);
            var corner = new Vector2(column * (Moments * (cell.X + Gap) + Gap), row * (cell.Y + Gap)) + new Vector2(Gap);
            for (var moment = 0; moment < Moments; moment++)
            {
                // Copies are 60 units apart, so that no effect appears in the picture of another.
                var stage = EffectStage.Create(name, new Vector2(moment, number) * 60);
                stage.StartTime = SheetTime - stage.Moments[moment];
                stage.AddCamera(ShareOf(size, corner + new Vector2(moment * (cell.X + Gap), 0)), cell.X / cell.Y);
                if (moment == 0) Write(name, stage);
            }
            number++;
        }
    }

    /// <summary>Returns the viewport of a picture on the sheet, as fractions of the sheet's size.</summary>
    /// <param name="corner">The upper left corner in pixels.</param>
    private static Rect ShareOf(Vector2 sheet, Vector2 corner) =>
        new(corner.X / sheet.X, 1 - (corner.Y + cell.Y) / sheet.Y, cell.X / sheet.X, cell.Y / sheet.Y);

    private static void Write(string name, EffectStage stage)
    {
        var camera = stage.GetComponentInChildren<Camera>()!;
        var height = camera.OrthographicSize;
        var letters = new SceneObject(name, camera.Transform);
        letters.Transform.LocalPosition = new Vector3(-height * camera.Aspect * 0.96f, height * 0.78f, 10);
        letters.AddComponent<TextRenderer>(text =>
        {
            (text.Text, text.Size, text.FontStyle) = (Spaced(name), height * 0.17f, FontStyle.Sport);
            (text.Horizontal, text.SortingOrder) = (HorizontalAlignment.Left, 9000);
        });
    }

    private static string Spaced(string name) =>
        string.Concat(name.Select((letter, place) => place > 0 && char.IsUpper(letter) ? $" {letter}" : $"{letter}"));
}
