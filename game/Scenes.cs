using System.Numerics;
using Engine;

namespace FumbleStar;

/// <summary>The scenes of the game by name. Each is built by the class that owns it.</summary>
public static class GameScenes
{
    /// <summary>Where the game begins.</summary>
    public const string First = "hello";

    // Where the connection to the game's server leads.
    public const string Menu = "Menu", LoadMenu = "LoadMenu", LoadMenuOffline = "LoadMenuOffline", Maintenance = "Maintenance";

    /// <summary>Makes a new world ready for all of them.</summary>
    public static void Register(World world)
    {
        BuiltInTables.Load();
        DataManager.Template.Spawn();
        world.Scenes.Register("hello", HelloScene.Build);
        world.Scenes.Register("widgets", WidgetGallery.Build);
        world.Scenes.Register("letters", LetterScene.Build);
        world.Scenes.Register("sprites", SpriteScene.Build);
        world.Scenes.Register("training", TrainingScene.Build);
        CatalogueSheets.Register(world);
        EffectScene.Register(world);
    }
}

/// <summary>A sign of life: an emblem that swings, and moves with the player's keys.</summary>
public static class HelloScene
{
    public static void Build(Scene scene)
    {
        var eye = new SceneObject("Camera").At(0, 0, -10);
        eye.AddComponent<Camera>(camera =>
        {
            camera.Orthographic = true;
            camera.Background = Color.Html("#2c7a3f");
        });
        var ball = new SceneObject("Ball");
        ball.AddComponent<SpriteRenderer>(picture => picture.Sprite = Resources.Sprite("Effects", "ball-spin-1"));
        ball.AddComponent<Swing>();
    }

    private sealed class Swing : Component
    {
        private float x;

        protected override void OnFrame()
        {
            var player = World.Input.Players[0];
            x += (player["Right"].Value - player["Left"].Value) * 4 * Clock.Delta;
            Transform.Position = new Vector3(x, MathF.Sin((float)Clock.Time * 3), 0);
            Transform.Rotation = Angles.InPlane((float)Clock.Time * 90);
        }
    }
}
