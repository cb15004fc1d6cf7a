using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>The pictures of stadiums.</summary>
public sealed class StadiumTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>The widest screens that are common, from where the camera stands at both ends of the field.</summary>
    [Theory]
    [InlineData("bowl")]
    [InlineData("harbour")]
    [InlineData("farm")]
    [InlineData("beach")]
    [InlineData("mountains")]
    [InlineData("old-town")]
    [InlineData("desert")]
    [InlineData("jungle")]
    [InlineData("snow")]
    [InlineData("space-port")]
    public void No_stadium_ends_within_the_picture(string place)
    {
        world.Screen = new Vector2(2560, 1080);
        var camera = HomeView.AddCamera(new SceneObject("Camera"));
        StadiumScene.BuildPicture(place, Level.LevelConditions.Default);
        foreach (var plane in (string[])["sky", "boards"])
        {
            var pictures = world.Find(plane)!.GetComponentsInChildren<SpriteRenderer>();
            foreach (var (x, edge) in new[] { (-11f, 0f), (11f, world.Screen.X) })
            {
                camera.Transform.Position = HomeView.Position with { X = x };
                Assert.Contains(pictures, picture => Covers(picture, edge));
            }
        }

        bool Covers(SpriteRenderer picture, float x)
        {
            var (left, right) = (EdgeOf(picture, picture.Sprite!.Inked.X), EdgeOf(picture, picture.Sprite.Inked.Right));
            return MathF.Min(left, right) <= x && x <= MathF.Max(left, right);
        }

        float EdgeOf(SpriteRenderer picture, float drawn) =>
            camera.WorldToScreen(picture.Transform.ToWorldPoint(new Vector3((drawn - picture.Sprite!.Pivot.X) / picture.Sprite.UnitsPerWorldUnit, 0, 0))).X;
    }
}
