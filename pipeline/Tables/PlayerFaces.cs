using System.Numerics;
using System.Text.Json.Nodes;

namespace Pipeline;

/// <summary>
/// Calculates the bounding boxes of a player's face parts from the drawings. A player's record has one box for each part, or one for each
/// mood if moods change the part. A box has a width, a height, and an upper left corner relative to the head's own box.
/// </summary>
public sealed class PlayerFaces(string drawing)
{
    private const string White = "#ffffff";

    private static readonly string[] Moods = ["Normal", "Happy", "Sad", "Shocked", "Angry", "Dead"];

    /// <summary>
    /// Centre of each feature, measured from the top of the neck. The face is turned to one side, so features on the far side are narrower.
    /// </summary>
    private static readonly Dictionary<string, Feature> Features = new()
    {
        ["LeftEye"] = new(34, -102),
        ["RightEye"] = new(94, -103, 0.78f, 0.96f),
        ["LeftEyebrow"] = new(32, -146),
        ["RightEyebrow"] = new(94, -147, 0.72f, Mirrored: true),
        ["Nose"] = new(72, -68),
        ["Mouth"] = new(64, -24),
        ["LeftEar"] = new(-40, -74),
    };

    /// <summary>
    /// For styles of head with another chin than the first style: how much lower the beard is, in units of the drawing, and a factor for
    /// the beard's width. The mouth is lower by 60 % of that distance.
    /// </summary>
    private static readonly Dictionary<long, (float Drop, float Width)> Chins = new()
    {
        [2] = (2, 1.04f), [3] = (15, 0.94f), [4] = (2, 1.07f), [5] = (4, 0.94f), [6] = (7, 1.08f),
    };

    private readonly Dictionary<string, Picture> pictures = Picture.Read(drawing, null).ToDictionary(picture => picture.Name);

    private sealed record Feature(float X, float Y, float Width = 1, float Height = 1, bool Mirrored = false);

    /// <summary>
    /// Adds the bounding boxes of the face parts to a player's record, and the colours that are calculated from other colours.
    /// </summary>
    public void Complete(JsonObject player)
    {
        var head = Drawn("Head", "Heads-Head");
        var chin = Chins.GetValueOrDefault(Style("Head"), (Drop: 0, Width: 1));

        Place("Head", "Heads-Head", new Feature(0, 0));
        Place("Hair", "Hairs-Hair", new Feature(0, 0));
        Place("Beard", "Beards-Beard", new Feature(0, chin.Drop, chin.Width));
        Place("Glasses", "FaceParts-Glasses-Glasses", new Feature(0, 0));
        Place("Headwear", "Headwears-Headwear", new Feature(0, 0));
        Place("Nose", "FaceParts-Noses-Nose", Features["Nose"]);
        Place("LeftEar", "FaceParts-Ears-Ear", Features["LeftEar"]);
        foreach (var mood in Moods)
        {
            foreach (var side in new[] { "Left", "Right" })
            {
                Place($"{side}Eye", $"FaceParts-{mood}-Eye", Features[$"{side}Eye"], mood);
                Place($"{side}Eyebrow", $"FaceParts-{mood}-Eyebrow", Features[$"{side}Eyebrow"], mood);
            }
            Place("Mouth", $"FaceParts-{mood}-Mouth", Features["Mouth"] with { Y = Features["Mouth"].Y + chin.Drop * 0.6f }, mood);
        }

        foreach (var part in new[] { "LeftEye", "RightEye", "Mouth" }) player[$"{part}Color"] = CellParser.Color(White);
        var brows = Multiplied((int)player["HairColor"]!, 0xC4B0B0);
        foreach (var part in new[] { "LeftEyebrow", "RightEyebrow" }) player[$"{part}Color"] = CellParser.Color($"#{brows:x6}");

        long Style(string part) => (long?)player[$"{part}Style"] ?? 0;

        Picture Drawn(string part, string picture)
        {
            var name = $"{picture}_{Style(part)}";
            return pictures.GetValueOrDefault(name) ?? throw new InvalidDataException(
                $"{player["FirstName"]} {player["SecondName"]}: {part}Style is {Style(part)}, but there is no picture {name}.");
        }

        void Place(string part, string picture, Feature feature, string mood = "Normal")
        {
            if (Style(part) == 0) return;
            var drawn = Drawn(part, picture);
            var scale = new Vector2(feature.Width, feature.Height);
            var pivot = feature.Mirrored ? drawn.Pivot with { X = drawn.Size.X - drawn.Pivot.X } : drawn.Pivot;
            var (size, corner) = (drawn.Size * scale, head.Pivot + new Vector2(feature.X, feature.Y) - pivot * scale);

            var box = mood == "Normal" ? "" : mood;
            player[$"{part}ScaleX{box}"] = Rounded(size.X);
            player[$"{part}ScaleY{box}"] = Rounded(size.Y);
            player[$"{part}PosX{box}"] = Rounded(corner.X);
            player[$"{part}PosY{box}"] = Rounded(corner.Y);
            if (feature.Mirrored) player[$"{part}FlipH"] = 1;
        }
    }

    private static decimal Rounded(float value) => Math.Round((decimal)value, 1);

    private static int Multiplied(int color, int by)
    {
        return Channel(16) << 16 | Channel(8) << 8 | Channel(0);
        int Channel(int shift) => (color >> shift & 0xFF) * (by >> shift & 0xFF) / 255;
    }
}
