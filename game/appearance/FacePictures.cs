namespace FumbleStar;

/// <summary>A picture of a face.</summary>
/// <param name="Part">What it is, such as "LeftEye".</param>
/// <param name="Place">Where its pivot lies, right of and above the pivot of the head, in units of the drawings.</param>
/// <param name="Scale">How much larger than drawn.</param>
/// <param name="Turn">Degrees about the upright axis.</param>
public readonly record struct FacePicture(string Part, Sprite Sprite, Color Color, Vector2 Place, Vector2 Scale, float Turn, bool FlipH, bool FlipV);

/// <summary>Puts a face together from the styles, boxes and colours in the player's record. What a helmet hides is left out.</summary>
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
        Cover("OutlineHead", sprites.GetOutlineSprite($"{name}_Outline"), HouseColors.Ink);
        Cover("HeadContour", sprites.GetCharacterContourSprite($"Head_{head.Style}_Contour"), ItemPictures.Contour(ColorUtils.ColorFromInt(player.SkinColor)));
        Cover("FaceUnderlay", player.GetOwnPicture("FaceUnderlay"), head.Color);
        Cover("FaceOverlay", player.GetOwnPicture("FaceOverlay"), head.Color);
    }

    /// <summary>Eyes, brows and mouth have a picture and a box for each mood.</summary>
    private void AddFeatures(Expression expression)
    {
        var mood = expression == Expression.Normal ? "" : $"{expression}";
        foreach (var side in Sides)
        {
            AddMoody($"{side}Eye", "Eye");
            AddMoody($"{side}Eyebrow", "Eyebrow");
        }
        AddMoody("Mouth", "Mouth");
        AddStyled("Nose", "FaceParts-Noses-Nose_");
        if (AddStyled("Beard", "Beards-Beard_", player.GetOwnPicture("Beard")) is { } beard) Cover("OutlineBeard", sprites.GetOutlineSprite($"{beard}_Outline"), HouseColors.Ink);

        void AddMoody(string part, string picture)
        {
            var layout = new Layout(player, part, mood);
            Add(part, sprites.GetCharacterSprite($"FaceParts-{expression}-{picture}_{layout.Style}"), layout);
        }
    }

    private void AddHair(bool helmet)
    {
        if (AddStyled("Hair", "Hairs-Hair_", player.GetOwnPicture("Hair")) is not { } hair) return;
        Cover("OutlineHair", sprites.GetOutlineSprite($"{hair}_Outline"), HouseColors.Ink);
        if (!helmet) return;
        // Long hair hangs out behind the shell.
        Cover("HairTail", sprites.GetCharacterSprite($"{hair}_Helmet"), ColorUtils.ColorFromInt(player.HairColor));
        Cover("OutlineHairTail", sprites.GetOutlineSprite($"{hair}_Helmet_Outline"), HouseColors.Ink);
    }

    private void AddWhatHelmetsHide()
    {
        foreach (var side in Sides)
            if (AddStyled($"{side}Ear", "FaceParts-Ears-Ear_") is { } ear)
                Cover($"Outline{side}Ear", sprites.GetOutlineSprite($"{ear.Replace("FaceParts-", "")}_Outline"), HouseColors.Ink);
        AddStyled("Glasses", "FaceParts-Glasses-Glasses_");
        AddStyled("Headwear", "Headwears-Headwear_");
    }

    /// <returns>The name of the style's picture; none when there is nothing to see.</returns>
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
        pictures.Add(new FacePicture(part, sprite, layout.Color, place with { Y = -place.Y }, layout.ScaleOf(sprite), layout.Turn, layout.FlipH, layout.FlipV));
        return true;
    }

    /// <summary>Adds a picture that lies just as the one before it.</summary>
    private void Cover(string part, Sprite? sprite, Color color)
    {
        if (sprite is not null) pictures.Add(pictures[^1] with { Part = part, Sprite = sprite, Color = color });
    }

    /// <summary>What a record says of one part. Its fields are named after the part, and boxes for a mood also after that.</summary>
    private readonly struct Layout
    {
        public readonly int Style;
        public readonly Color Color;
        public readonly float Turn;
        public readonly bool FlipH, FlipV;

        // From the upper left corner of the face, down to the right.
        private readonly Vector2 corner, size;

        public Layout(Player player, string part, string mood = "")
        {
            Style = Read<int>("Style");
            Color = ColorUtils.ColorFromInt(Read<int>("Color"));
            Turn = Read<float>("Rotation");
            (FlipH, FlipV) = (Read<bool>("FlipH"), Read<bool>("FlipV"));
            corner = new Vector2(Read<float>($"PosX{mood}"), Read<float>($"PosY{mood}"));
            size = new Vector2(Read<float>($"ScaleX{mood}"), Read<float>($"ScaleY{mood}"));

            T Read<T>(string field) => (T)typeof(Player).GetField(part + field)!.GetValue(player)!;
        }

        public Vector2 ScaleOf(Sprite sprite) => size / sprite.Size;

        /// <summary>Where the pivot of a sprite lies that fills the box.</summary>
        public Vector2 PivotOf(Sprite sprite)
        {
            var pivot = new Vector2(FlipH ? sprite.Size.X - sprite.Pivot.X : sprite.Pivot.X, FlipV ? sprite.Size.Y - sprite.Pivot.Y : sprite.Pivot.Y);
            return corner + pivot * ScaleOf(sprite);
        }
    }
}
