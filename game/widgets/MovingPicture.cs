using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// Builds the objects of an animation from its file in content/animations/interface. Used by adverts, and by the scenes "motion-NAME".
/// </summary>
public static class MovingPicture
{
    internal const string Folder = "animations/interface";

    internal static JsonElement Read(string name)
    {
        var options = new JsonSerializerOptions { ReadCommentHandling = JsonCommentHandling.Skip };
        return JsonSerializer.Deserialize<JsonElement>(Resources.Text($"{Folder}/{name}")!, options);
    }

    /// <summary>
    /// Builds the objects that the file lists under "parts". Each entry has a path, then a sprite, a colour or a text in single quotes. Its
    /// position follows, and optionally its size and pivot.
    /// </summary>
    public static SceneObject Build(Transform stage, string name)
    {
        var pieces = Read(name).GetProperty("parts");
        var part = Widgets.Box(stage, "Part").Object;
        part.AddComponent<CanvasGroup>();
        foreach (var piece in pieces.EnumerateObject())
        {
            var numbers = piece.Value.EnumerateArray().Skip(1).Select(static number => number.GetSingle()).ToArray();
            var slash = piece.Name.LastIndexOf('/');
            var thing = AddPart((slash < 0 ? part : part.Find(piece.Name[..slash])!).Transform, piece.Value[0].GetString()!);
            thing.Object.Name = piece.Name[(slash + 1)..];
            thing.Object.AddComponent<CanvasGroup>();
            if (numbers is [_, _, var width, var height, ..])
            {
                thing.SetSize(new Vector2(width, height));
                if (thing.Object.GetComponent<Label>() is { } label) label.Size = height * 0.6f;
            }
            if (numbers is [_, _, _, _, var pivotX, var pivotY]) thing.Pivot = new Vector2(pivotX, pivotY);
            thing.AnchoredPosition = new Vector2(numbers[0], numbers[1]);
        }
        return part;
    }

    private static RectTransform AddPart(Transform parent, string content)
    {
        if (content.StartsWith('\''))
        {
            var label = Widgets.Caption(parent, content.Trim('\''), 48);
            (label.TextStyle, label.Horizontal) = (TextStyles.OnButton, HorizontalAlignment.Center);
            return label.RectTransform;
        }
        if (content == "") return Widgets.Box(parent, content);
        if (Widgets.FindSprite(content) is { } sprite)
        {
            var picture = Widgets.Picture(parent, content).RectTransform;
            picture.Pivot = sprite.PivotShare;
            return picture;
        }
        var color = content.StartsWith('#') ? Color.Html(content) : Palette.QuietText;
        return new SceneObject(content, parent).AddComponent<Image>(plate => plate.Color = color).RectTransform;
    }
}
