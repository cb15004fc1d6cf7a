using Desktop;
using Engine;

namespace Tests;

/// <summary>Textures on the graphics card, drawn in the game's real window. Uses a virtual screen.</summary>
public sealed class TextureTests
{
    /// <summary>Frames after which a texture that isn't drawn may be removed if the graphics card has little memory left.</summary>
    private const int IdleFrames = 600;

    [Fact]
    public void Textures_that_a_match_draws_only_now_and_then_are_loaded_once()
    {
        if (!OperatingSystem.IsLinux()) return; // Other systems have no virtual screen.
        using var game = Program.Start("draw-rarely");
        Assert.Equal("loaded again: 0", game.StandardOutput.ReadToEnd().Trim());
    }

    /// <summary>Draws many sprites, hides them for a while, and prints how many of their textures have to be loaded again.</summary>
    internal static void DrawRarely()
    {
        VirtualScreen.EnsureScreen();
        using var window = new GameWindow(new WindowPlace(GameWindow.LeastWidth, GameWindow.LeastHeight), forScript: true);
        using var painter = new Painter();
        using var world = new World { Painter = painter, Screen = GameWindow.BeginPicture(painter) };
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>(camera => camera.Orthographic = true);
        var sprites = new[] { "Parts", "Effects" }.SelectMany(static sheet => Resources.Sprites(sheet).Values)
            .DistinctBy(static sprite => sprite.Texture).ToList();
        var group = new SceneObject("Sprites");
        foreach (var sprite in sprites) new SceneObject(sprite.Name, group.Transform).AddSprite(sprite, order: 0);
        Run(frames: 1);

        var pages = sprites.ConvertAll(static sprite => sprite.Texture.RendererData);
        group.SetActive(false);
        Run(IdleFrames + 200);
        group.SetActive(true);
        Run(frames: 1);
        Console.WriteLine($"loaded again: {sprites.Zip(pages).Count(static pair => pair.First.Texture.RendererData != pair.Second)}");

        void Run(int frames)
        {
            for (; frames > 0; frames--) world.RunFrame(1 / 60.0);
        }
    }
}
