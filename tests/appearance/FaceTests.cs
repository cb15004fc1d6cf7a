using Engine;
using FumbleStar;
using Pipeline;
using Expression = FumbleStar.Player.Expression;

namespace Tests;

public sealed class FaceTests : FigureFixture
{
    private static readonly Expression[] moods = Enum.GetValues<Expression>();

    public static TheoryData<string> Features => ["Eye", "Eyebrow", "Mouth"];

    /// <summary>Compares the stored pixels of the face parts.</summary>
    [Theory]
    [MemberData(nameof(Features))]
    public void Every_face_part_looks_different_in_each_mood(string feature)
    {
        var pages = new Dictionary<Texture, Bitmap>();
        for (var style = 1; Resources.Sprites("Characters").ContainsKey($"FaceParts-Normal-{feature}_{style}"); style++)
        {
            var pictures = moods.Select(mood => Resources.Sprites("Characters")[$"FaceParts-{mood}-{feature}_{style}"]).ToArray();
            for (var one = 0; one < pictures.Length; one++)
                for (var other = 0; other < one; other++)
                {
                    var difference = Difference(pictures[one], pictures[other]);
                    Assert.True(difference > 0.1, $"{feature} {style} looks the same {moods[one]} and {moods[other]}: {difference:0.00}");
                }
        }

        // Share of different pixels among all that either picture covers, with both pivots at the same place.
        double Difference(Sprite one, Sprite other)
        {
            var (a, b) = (Pixels(one), Pixels(other));
            var places = a.Keys.Union(b.Keys).ToList();
            return places.Count(place => Far(a.GetValueOrDefault(place), b.GetValueOrDefault(place))) / (double)places.Count;
        }

        Dictionary<(int, int), (int R, int G, int B, int A)> Pixels(Sprite sprite)
        {
            if (!pages.TryGetValue(sprite.Texture, out var page))
                pages.Add(sprite.Texture, page = Qoi.Load(Resources.FileOf(sprite.Texture)));
            var scale = sprite.Source.Width / sprite.TrimmedRect.Width;
            var left = (int)MathF.Round((sprite.TrimmedRect.X - sprite.Pivot.X) * scale);
            var top = (int)MathF.Round((sprite.TrimmedRect.Y - sprite.Pivot.Y) * scale);
            var pixels = new Dictionary<(int, int), (int, int, int, int)>();
            for (var y = 0; y < (int)sprite.Source.Height; y++)
                for (var x = 0; x < (int)sprite.Source.Width; x++)
                {
                    var at = page.Pixels.AsSpan((((int)sprite.Source.Y + y) * page.Width + (int)sprite.Source.X + x) * 4, 4);
                    if (at[3] > 128) pixels.Add((left + x, top + y), (at[0], at[1], at[2], at[3]));
                }
            return pixels;
        }

        static bool Far((int R, int G, int B, int A) a, (int R, int G, int B, int A) b) =>
            Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B) + Math.Abs(a.A - b.A) > 100;
    }

    [Fact]
    public void A_new_expression_changes_only_the_face_and_only_in_the_next_frame()
    {
        var figure = Stand("brunoboulder");
        var before = Pictures();
        figure.expression = Expression.Shocked;
        Assert.Equal(before, Pictures());
        World.RunFrame(0.01);
        var changed = figure.rig.Parts.Where(part => before[part] != part.Sprite).Select(part => part.Object.Name).Order();
        Assert.Equal(["LeftEye", "LeftEyebrow", "Mouth", "RightEye", "RightEyebrow"], changed);
        figure.expression = Expression.Normal;
        World.RunFrame(0.01);
        Assert.Equal(before, Pictures());

        Dictionary<SpriteRenderer, Sprite?> Pictures() => figure.rig.Parts.ToDictionary(part => part, part => part.Sprite);
    }

    /// <summary>Boxes are measured from the upper left corner of the head. Mirroring must not move them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Face_parts_fill_the_boxes_given_in_the_player_record(bool mirrored)
    {
        var player = Items.Players.ByShortCode("brunoboulder")!.Copy();
        (player.MouthPosX, player.MouthPosY, player.MouthScaleX, player.MouthScaleY, player.MouthFlipH) = (100, 50, 80, 40, mirrored);
        var pictures = FacePictures.Of(player, Expression.Normal, helmet: false);
        var (head, mouth) = (pictures.Single(picture => picture.Part == "Head"), pictures.Single(picture => picture.Part == "Mouth"));
        var pivotX = mirrored ? mouth.Sprite.Size.X - mouth.Sprite.Pivot.X : mouth.Sprite.Pivot.X;
        var left = mouth.Place.X - pivotX * mouth.Scale.X + head.Sprite.Pivot.X;
        var top = head.Sprite.Pivot.Y - mouth.Place.Y - mouth.Sprite.Pivot.Y * mouth.Scale.Y;
        Assert.Equal((100, 50), (left, top), (a, b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 1e-3f);
        Assert.Equal(80, mouth.Sprite.Size.X * mouth.Scale.X, 1e-3f);
    }

    [Theory]
    [InlineData("ricoslick", true)] // has an overlay picture
    [InlineData("brunoboulder", false)]
    public void A_player_with_an_overlay_picture_shows_it_over_the_face(string code, bool painted)
    {
        var pictures = FacePictures.Of(Items.Players.ByShortCode(code)!, Expression.Normal, helmet: false);
        Assert.Equal(painted, pictures.Any(picture => picture.Part == "FaceOverlay"));
    }

    [Fact]
    public void A_helmet_hides_headwear_but_not_long_hair()
    {
        var pictures = FacePictures.Of(Items.Players.ByShortCode("brunoboulder")!, Expression.Normal, helmet: true);
        var parts = pictures.Select(picture => picture.Part).ToList();
        Assert.Contains("HairTail", parts);
        Assert.DoesNotContain("Headwear", parts);
    }
}
