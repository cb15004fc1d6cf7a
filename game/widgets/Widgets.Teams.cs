namespace FumbleStar;

public static partial class Widgets
{
    /// <summary>A slanted plate for text in a team's colour.</summary>
    /// <param name="left">True for the left half of a scoreboard. The right half slants the other way.</param>
    public static TeamPlate TeamPlate(Transform parent, bool left)
    {
        var sprite = $"score-plate-{(left ? "left" : "right")}";
        var frame = Picture(parent, $"{sprite}-frame");
        var face = Picture(frame.Transform, $"{sprite}-colour").FillingParent();
        Picture(frame.Transform, $"{sprite}-light").FillingParent();
        return frame.Object.AddComponent<TeamPlate>(plate => plate.Face = face);
    }

    /// <summary>A team's emblem on a disc.</summary>
    public static TeamEmblem TeamEmblem(Transform parent, float size)
    {
        var frame = Picture(parent, "emblem-disc-frame").Sized(size, size * 106 / 104);
        var ground = Picture(frame.Transform, "emblem-disc-colour").FillingParent();
        var emblem = new SceneObject("Emblem", frame.Transform).AddComponent<Image>(image => image.KeepAspect = true);
        emblem.Sized(size * 0.8f, size * 0.8f).Pinned(Anchors.Center, 0, size * 0.01f);
        return frame.Object.AddComponent<TeamEmblem>(disc => (disc.Ground, disc.Emblem) = (ground, emblem));
    }
}

/// <summary>A plate for text in a team's colour.</summary>
public sealed class TeamPlate : InterfaceComponent
{
    private const float SmallestText = 12.5f; // capital height in canvas units below which texts end in three dots

    private readonly List<Label> labels = [];

    internal Image Face = null!;

    public Color Color
    {
        get => Face.Color;
        set
        {
            Face.Color = value;
            foreach (var label in labels) label.TextStyle = OutlineStyle;
        }
    }

    /// <summary>Adds a text with an outline in a dark shade of the plate's colour.</summary>
    public Label Write(string text, float size)
    {
        var label = Widgets.Caption(Transform, text, size);
        (label.TextStyle, label.Horizontal) = (OutlineStyle, HorizontalAlignment.Center);
        label.SmallestSize = MathF.Max(SmallestText, size * 0.45f);
        labels.Add(label);
        return label;
    }

    private TextStyle OutlineStyle => new() { Outline = 0.15f, OutlineColor = TeamColors.OutlineOn(Color) };
}

/// <summary>A team's emblem on a disc in its colour.</summary>
public sealed class TeamEmblem : InterfaceComponent
{
    internal Image Ground = null!, Emblem = null!;

    public void Show(Team? team)
    {
        Ground.Color = TeamColors.Of(team);
        Emblem.Sprite = team?.GetEmblem();
        Emblem.Enabled = Emblem.Sprite is not null;
    }
}

public static class TeamColors
{
    /// <summary>Light shade of a team's colour, for text on a dark panel.</summary>
    public static Color TextColorOnDark(Color color) => Color.Lerp(color, Color.White, 0.75f);

    /// <summary>Dark shade of a plate's colour, for the outlines of text on it.</summary>
    public static Color OutlineOn(Color plate) => Color.Lerp(Palette.Ink, plate, 0.2f);

    /// <summary>Colour of the jersey that a team wears, or the team's main colour if it wears none. Null gives a neutral colour.</summary>
    public static Color Of(Team? team) =>
        team is null ? Palette.QuietText : ColorUtils.ColorFromInt(team.wornJersey?.ColorBase ?? team.Color1);
}
