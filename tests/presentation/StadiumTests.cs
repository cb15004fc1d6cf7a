using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>The pictures of stadiums.</summary>
public sealed class StadiumTests : IDisposable
{
    public static readonly TheoryData<string> Places =
        ["bowl", "harbour", "farm", "beach", "mountains", "old-town", "desert", "jungle", "snow", "space-port"];

    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Tested on the widest common screen, with the camera at both ends of the field.</summary>
    [Theory, MemberData(nameof(Places))]
    public void No_stadium_ends_within_the_picture(string place)
    {
        world.Screen = new Vector2(2560, 1080);
        var camera = DefaultView.AddCamera(new SceneObject("Camera"));
        StadiumScene.BuildPicture(place, Level.LevelConditions.Default);
        foreach (var plane in (string[])["sky", "boards"])
        {
            var pictures = world.Find(plane)!.GetComponentsInChildren<SpriteRenderer>();
            foreach (var (x, edge) in new[] { (-11f, 0f), (11f, world.Screen.X) })
            {
                camera.Transform.Position = DefaultView.Position with { X = x };
                Assert.Contains(pictures, picture => Covers(picture, edge));
            }
        }

        bool Covers(SpriteRenderer picture, float x)
        {
            var (left, right) = (EdgeOf(picture, picture.Sprite!.TrimmedRect.X), EdgeOf(picture, picture.Sprite.TrimmedRect.Right));
            return MathF.Min(left, right) <= x && x <= MathF.Max(left, right);
        }

        float EdgeOf(SpriteRenderer picture, float drawn)
        {
            var x = (drawn - picture.Sprite!.Pivot.X) / picture.Sprite.UnitsPerWorldUnit;
            return camera.WorldToScreen(picture.Transform.ToWorldPoint(new Vector3(x, 0, 0))).X;
        }
    }

    /// <summary>A high camera sees more of the land behind the stands, but must never see its lower edge.</summary>
    [Theory, MemberData(nameof(Places))]
    public void Stands_hide_where_the_land_behind_them_ends(string place)
    {
        var camera = DefaultView.AddCamera(new SceneObject("Camera"));
        StadiumScene.BuildPicture(place, Level.LevelConditions.Default);
        camera.Transform.Position += new Vector3(0, 4, -3);
        var stand = world.Find("lower-stand")!.Transform;
        var land = new[] { "far", "far-back", "far-front" }.Select(plane => world.Find(plane)).OfType<SceneObject>();
        Assert.True(land.SelectMany(plane => plane.GetComponentsInChildren<SpriteRenderer>()).Min(BottomOf) < HeightAt(stand, drawn: 385));

        float BottomOf(SpriteRenderer picture) =>
            HeightAt(picture.Transform, StadiumDrawing.GroundY - picture.Sprite!.Pivot.Y + picture.Sprite.TrimmedRect.Top);

        float HeightAt(Transform plane, float drawn)
        {
            var y = (StadiumDrawing.GroundY - drawn) / StadiumDrawing.UnitsPerWorldUnit;
            return camera.WorldToScreen(plane.ToWorldPoint(new Vector3(0, y, 0))).Y;
        }
    }
}
