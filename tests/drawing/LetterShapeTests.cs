using System.Numerics;
using Engine;

namespace Tests;

/// <summary>The size of the quads on which letters are drawn.</summary>
public sealed class LetterShapeTests : IPainter, IDisposable
{
    private static readonly byte[] page = File.ReadAllBytes(Resources.FileOf(Resources.Font.Texture));

    private readonly World world = new() { Screen = new Vector2(1000, 1000) };
    private readonly List<DrawVertex> corners = [];

    public LetterShapeTests()
    {
        world.Painter = this;
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>(static camera =>
            (camera.Orthographic, camera.OrthographicSize) = (true, 500));
    }

    public void Dispose() => world.Dispose();

    void IPainter.Paint(DrawList list) => corners.AddRange(list.Vertices);

    [Theory]
    [InlineData(100, 0, 0, 0.75)]
    [InlineData(12, 0, 0, 0.95)]
    [InlineData(100, 0.19f, 0, 1)]
    [InlineData(40, 0.05f, 0.1f, 1)]
    public void Only_empty_pixels_around_a_letter_are_cropped(float height, float weight, float softness, double most)
    {
        new SceneObject("Text").AddComponent<TextRenderer>(text => (text.Text, text.Size, text.FontStyle, text.TextStyle) =
            ("Q", height, FontStyle.Sport, new TextStyle { Weight = weight, UnderlayColor = Color.Black, UnderlaySoftness = softness }));
        world.RunFrame(0.01);

        var (texture, whole) = (Resources.Font.Texture, Resources.Font[FontStyle.Sport].Letters['Q'].Source);
        var size = new Vector2(texture.Width, texture.Height);
        foreach (var quad in corners.Chunk(4))
        {
            var (low, high) = (new Vector2(quad[0].Uv.X, quad[2].Uv.Y) * size, new Vector2(quad[2].Uv.X, quad[0].Uv.Y) * size);
            for (var y = (int)whole.Y; y < whole.Top; y++)
                for (var x = (int)whole.X; x < whole.Right; x++)
                    if (x + 1 <= low.X || x >= high.X || y + 1 <= low.Y || y >= high.Y)
                    {
                        var coverage = page[y * texture.Width + x] / 255f * quad[0].Local.X + quad[0].Local.Y;
                        Assert.True(coverage <= 0, $"Something is missing at {x}, {y}.");
                    }
            Assert.InRange((high.X - low.X) * (high.Y - low.Y) / (whole.Width * whole.Height), 0.3, most + 0.0001);
        }
    }

    [Fact]
    public void Rims_surround_their_letters_at_a_constant_distance()
    {
        var rims = Resources.Font[FontStyle.Rim].Letters;
        foreach (var (character, letter) in Resources.Font[FontStyle.Sport].Letters)
        {
            Assert.Equal(letter.Advance, rims[character].Advance);
            var (inner, outer) = (letter.Box, rims[character].Box);
            float[] reaches = [inner.X - outer.X, inner.Y - outer.Y, outer.Right - inner.Right, outer.Top - inner.Top];
            Assert.All(reaches, static reach => Assert.InRange(reach, Font.RimReach - 0.05f, Font.RimReach + 0.05f));
        }
    }
}
