using System.Numerics;

namespace Engine;

/// <summary>
/// A texture atlas: sprites that share large textures, called pages. Sprites are grouped into sheets, by which the game finds them.
/// The pipeline saves each atlas as a file beside its pages.
/// </summary>
public sealed class Atlas
{
    public const string FileName = "sprites.atlas";

    public List<Texture> Pages { get; } = [];

    /// <summary>Sprites by the name of their sheet.</summary>
    public Dictionary<string, List<Sprite>> Sheets { get; } = [];

    public void Save(string file)
    {
        using var writer = new BinaryWriter(File.Create(file));
        writer.Write(Pages.Count);
        foreach (var page in Pages)
        {
            writer.Write(page.Name);
            writer.Write(page.Width);
            writer.Write(page.Height);
            writer.Write(page.HasNoMipmaps);
        }

        // A sprite that belongs to several sheets is written once.
        var sprites = Sheets.Values.SelectMany(sheet => sheet).Distinct().ToList();
        var numbers = sprites.Select((sprite, number) => (sprite, number)).ToDictionary(pair => pair.sprite, pair => pair.number);
        writer.Write(sprites.Count);
        foreach (var sprite in sprites) WriteSprite(writer, sprite);

        writer.Write(Sheets.Count);
        foreach (var (name, sheet) in Sheets)
        {
            writer.Write(name);
            writer.Write(sheet.Count);
            foreach (var sprite in sheet) writer.Write(numbers[sprite]);
        }
    }

    public static Atlas Load(string file)
    {
        using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(file)));
        var atlas = new Atlas();
        for (var count = reader.ReadInt32(); count > 0; count--)
            atlas.Pages.Add(new Texture(reader.ReadString(), reader.ReadInt32(), reader.ReadInt32())
            {
                HasNoMipmaps = reader.ReadBoolean(),
            });

        var sprites = new Sprite[reader.ReadInt32()];
        for (var i = 0; i < sprites.Length; i++) sprites[i] = ReadSprite(reader, atlas.Pages);

        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var name = reader.ReadString();
            var sheet = new List<Sprite>(reader.ReadInt32());
            for (var i = 0; i < sheet.Capacity; i++) sheet.Add(sprites[reader.ReadInt32()]);
            atlas.Sheets.Add(name, sheet);
        }
        return atlas;
    }

    private void WriteSprite(BinaryWriter writer, Sprite sprite)
    {
        writer.Write(sprite.Name);
        writer.Write(Pages.IndexOf(sprite.Texture));
        writer.Write(sprite.Source);
        writer.Write(sprite.Size);
        writer.Write(sprite.TrimmedRect);
        writer.Write(sprite.Pivot);
        writer.Write(sprite.SliceBorders.X);
        writer.Write(sprite.SliceBorders.Y);
        writer.Write(sprite.SliceBorders.Z);
        writer.Write(sprite.SliceBorders.W);
        writer.Write(sprite.UnitsPerWorldUnit);
        writer.Write(sprite.Marks.Count);
        foreach (var (name, point) in sprite.Marks)
        {
            writer.Write(name);
            writer.Write(point);
        }
    }

    private static Sprite ReadSprite(BinaryReader reader, List<Texture> pages)
    {
        var name = reader.ReadString();
        var page = pages[reader.ReadInt32()];
        var source = reader.ReadRect();
        var size = reader.ReadPoint();
        var trimmedRect = reader.ReadRect();
        var pivot = reader.ReadPoint();
        var sliceBorders = new Vector4(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
        var unitsPerWorldUnit = reader.ReadSingle();
        var markCount = reader.ReadInt32();
        var marks = markCount == 0 ? Sprite.NoMarks : new Dictionary<string, Vector2>(markCount);
        for (var i = 0; i < markCount; i++) marks.Add(reader.ReadString(), reader.ReadPoint());

        return new Sprite
        {
            Name = name, Texture = page, Source = source, Size = size, TrimmedRect = trimmedRect, Pivot = pivot,
            SliceBorders = sliceBorders, UnitsPerWorldUnit = unitsPerWorldUnit, Marks = marks,
        };
    }
}
