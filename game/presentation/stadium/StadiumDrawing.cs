namespace FumbleStar;

/// <summary>A stadium at one hour: its plan, its pictures and its air. When nobody holds it any more, its pictures leave the card.</summary>
public sealed class StadiumDrawing
{
    /// <summary>Units of the drawings that make a unit of the world.</summary>
    public const float WorldUnit = 68.1f;

    /// <summary>Stadiums are drawn so that those who play stand at this height.</summary>
    public const float StandingHeight = 576;

    /// <summary>The height in the world of something on the field that is drawn so far down.</summary>
    public static float HeightOf(float drawn) => MatchField.GroundHeight + (StandingHeight - drawn) / WorldUnit;

    private readonly Dictionary<string, Sprite> pictures;

    /// <param name="place">The name of the stadium's scene.</param>
    public StadiumDrawing(string place, Level.LevelConditions hour)
    {
        var folder = $"stage-{place}-{hour}";
        Plan = JsonRecords.Read<StagePlan>(Resources.Text($"{folder}/stage")!);
        pictures = Resources.LoadAtlas($"{folder}/stage").Sheets.Values.Single().ToDictionary(picture => picture.Name);
        (Light, Haze) = (Color.Html(Plan.Light), Color.Html(Plan.Haze));
    }

    public StagePlan Plan { get; }
    public Color Light { get; }
    public Color Haze { get; }

    public Sprite Picture(string name) => pictures[name];

    public IEnumerable<Texture> Pages => pictures.Values.Select(picture => picture.Texture).Distinct();
}
