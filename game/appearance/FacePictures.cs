namespace FumbleStar;

/// <summary>A sprite of a face, and how it is placed.</summary>
/// <param name="Part">Name of the part, such as "LeftEye".</param>
/// <param name="Place">Offset of its pivot from the head's pivot, to the right and up, in drawing units.</param>
/// <param name="Scale">Scale relative to the artwork.</param>
/// <param name="Turn">Rotation about the vertical axis, in degrees.</param>
public readonly record struct FacePicture(
    string Part, Sprite Sprite, Color Color, Vector2 Place, Vector2 Scale, float Turn, bool FlipH, bool FlipV);

/// <summary>
/// Builds a face from the styles, bounding boxes and colours in the player's record, without the parts that a helmet hides.
/// </summary>
public sealed class FacePictures
{
    private static readonly string[] Sides = ["Left", "Right"];

    private readonly List<FacePicture> pictures = [];
    private readonly SpriteManager sprites = SpriteManager.Instance;
    private readonly Player player;
    private Vector2 neck;

    private FacePictures(Player player) => this.player = player;

    public static IReadOnlyList<FacePicture> Of(Player player, Expression expression, bool helmet)
    {
        var face = new FacePictures(player);
        face.AddHead();
        face.AddFeatures(expression);
        face.AddHair(helmet);
        if (!helmet) face.AddWhatHelmetsHide();
        return face.pictures;
    }

    private void AddHead()
    {
        var head = new Layout(player, "Head");
        var name = $"Heads-Head_{head.Style}";
        if ((player.GetOwnPicture("Head") ?? sprites.GetCharacterSprite(name)) is not { } sprite) return;
        neck = head.PivotOf(sprite);
        Add("Head", sprite, head);
        AddOverLast("OutlineHead", sprites.GetOutlineSprite($"{name}_Outline"), Palette.Ink);
        var contourColor = ItemPictures.Contour(ColorUtils.ColorFromInt(player.SkinColor));
        AddOverLast("HeadContour", sprites.GetCharacterContourSprite($"Head_{head.Style}_Contour"), contourColor);
        AddOverLast("FaceUnderlay", player.GetOwnPicture("FaceUnderlay"), head.Color);
        AddOverLast("FaceOverlay", player.GetOwnPicture("FaceOverlay"), head.Color);
    }

    /// <summary>Adds the parts of the face. Eyes, eyebrows and mouth have a sprite and a box for each expression.</summary>
    private void AddFeatures(Expression expression)
    {
        var boxSuffix = expression == Expression.Normal ? "" : $"{expression}";
        foreach (var side in Sides)
        {
            AddExpressive($"{side}Eye", "Eye");
            AddExpressive($"{side}Eyebrow", "Eyebrow");
        }
        AddExpressive("Mouth", "Mouth");
        AddStyled("Nose", "FaceParts-Noses-Nose_");
        if (AddStyled("Beard", "Beards-Beard_", player.GetOwnPicture("Beard")) is { } beard)
            AddOverLast("OutlineBeard", sprites.GetOutlineSprite($"{beard}_Outline"), Palette.Ink);

        void AddExpressive(string part, string picture)
        {
            var layout = new Layout(player, part, boxSuffix);
            Add(part, sprites.GetCharacterSprite($"FaceParts-{expression}-{picture}_{layout.Style}"), layout);
        }
    }

    private void AddHair(bool helmet)
    {
        if (AddStyled("Hair", "Hairs-Hair_", player.GetOwnPicture("Hair")) is not { } hair) return;
        AddOverLast("OutlineHair", sprites.GetOutlineSprite($"{hair}_Outline"), Palette.Ink);
        if (!helmet) return;
        // Long hair hangs out behind the helmet, in a sprite of its own.
        AddOverLast("HairTail", sprites.GetCharacterSprite($"{hair}_Helmet"), ColorUtils.ColorFromInt(player.HairColor));
        AddOverLast("OutlineHairTail", sprites.GetOutlineSprite($"{hair}_Helmet_Outline"), Palette.Ink);
    }

    private void AddWhatHelmetsHide()
    {
        foreach (var side in Sides)
            if (AddStyled($"{side}Ear", "FaceParts-Ears-Ear_") is { } ear)
                AddOverLast($"Outline{side}Ear", sprites.GetOutlineSprite($"{ear.Replace("FaceParts-", "")}_Outline"), Palette.Ink);
        AddStyled("Glasses", "FaceParts-Glasses-Glasses_");
        AddStyled("Headwear", "Headwears-Headwear_");
    }

    /// <summary>Adds a part of the face in the style from the player's record.</summary>
    /// <returns>Name of the sprite; null if the style has none.</returns>
    private string? AddStyled(string part, string pictures, Sprite? ownPicture = null)
    {
        var layout = new Layout(player, part);
        var name = $"{pictures}{layout.Style}";
        return Add(part, ownPicture ?? sprites.GetCharacterSprite(name), layout) ? name : null;
    }

    private bool Add(string part, Sprite? sprite, Layout layout)
    {
        if (sprite is null) return false;
        var place = layout.PivotOf(sprite) - neck;
        pictures.Add(new FacePicture(part, sprite, layout.Color,
            place with { Y = -place.Y }, layout.ScaleOf(sprite), layout.Turn, layout.FlipH, layout.FlipV));
        return true;
    }

    /// <summary>Adds a sprite with the same placement as the sprite that was added last.</summary>
    private void AddOverLast(string part, Sprite? sprite, Color color)
    {
        if (sprite is not null) pictures.Add(pictures[^1] with { Part = part, Sprite = sprite, Color = color });
    }

    /// <summary>Placement of one part, read from fields of the player's record, such as LeftEyeStyle and LeftEyePosXHappy.</summary>
    private readonly struct Layout
    {
        public readonly int Style;
        public readonly Color Color;
        public readonly float Turn;
        public readonly bool FlipH, FlipV;

        // Bounding box of the part, measured from the upper left corner of the face. Y points down.
        private readonly Vector2 corner, size;

        public Layout(Player player, string part, string boxSuffix = "")
        {
            Style = Read<int>("Style");
            Color = ColorUtils.ColorFromInt(Read<int>("Color"));
            Turn = Read<float>("Rotation");
            (FlipH, FlipV) = (Read<bool>("FlipH"), Read<bool>("FlipV"));
            corner = new Vector2(Read<float>($"PosX{boxSuffix}"), Read<float>($"PosY{boxSuffix}"));
            size = new Vector2(Read<float>($"ScaleX{boxSuffix}"), Read<float>($"ScaleY{boxSuffix}"));

            T Read<T>(string field) => (T)typeof(Player).GetField(part + field)!.GetValue(player)!;
        }

        public Vector2 ScaleOf(Sprite sprite) => size / sprite.Size;

        /// <summary>Returns the position of a sprite's pivot when the sprite fills the bounding box of this part.</summary>
        public Vector2 PivotOf(Sprite sprite)
        {
            var pivot = sprite.Pivot;
            if (FlipH) pivot.X = sprite.Size.X - pivot.X;
            if (FlipV) pivot.Y = sprite.Size.Y - pivot.Y;
            return corner + pivot * ScaleOf(sprite);
        }
    }
}
