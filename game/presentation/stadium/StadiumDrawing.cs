namespace FumbleStar;

/// <summary>
/// A stadium at one time of day: its plan, sprites and light. Its textures leave the graphics card when it is no longer referenced.
/// </summary>
public sealed class StadiumDrawing
{
    /// <summary>Units of the drawing per world unit.</summary>
    public const float UnitsPerWorldUnit = 68.1f;

    /// <summary>Y in the drawing of the ground below the players.</summary>
    public const float GroundY = 576;

    /// <summary>Converts Y in the drawing to Y in the world, at the depth of the players.</summary>
    public static float HeightOf(float drawn) => MatchField.GroundHeight + (GroundY - drawn) / UnitsPerWorldUnit;

    public static bool Exists(string place) => Resources.Exists($"stage-{place}-{Level.LevelConditions.Default}/stage.json");

    private readonly Dictionary<string, Sprite> pictures;

    /// <param name="place">The name of the stadium's scene.</param>
    public StadiumDrawing(string place, Level.LevelConditions hour)
    {
        var folder = $"stage-{place}-{hour}";
        Plan = JsonRecords.Read<StadiumPlan>(Resources.Text($"{folder}/stage")!);
        pictures = Resources.LoadAtlas($"{folder}/stage").Sheets.Values.Single().ToDictionary(picture => picture.Name);
        (Light, Haze) = (Color.Html(Plan.Light), Color.Html(Plan.Haze));
    }

    public StadiumPlan Plan { get; }
    public Color Light { get; }
    public Color Haze { get; }

    public Sprite Picture(string name) => pictures[name];

    public IEnumerable<Texture> Pages => pictures.Values.Select(picture => picture.Texture).Distinct();
}
