namespace FumbleStar;

/// <summary>
/// Haze over the crowd. It is thicker while the ball is in play, so that the players stand out, and clears when the crowd cheers.
/// </summary>
public sealed class CrowdHaze : Component
{
    /// <summary>Haze is rounded to these steps, so that rows at a similar distance share a material and a draw call.</summary>
    private const float HazeStep = 0.04f;

    /// <summary>
    /// Extra haze while the ball is in play, 0 to 1. With much more, the fans would be so pale that they look like statues.
    /// </summary>
    private const float HazeInPlay = 0.24f;

    private const float FadeInSpeed = 1, FadeOutSpeed = 4; // change of the haze's thickness per second

    public StadiumDrawing Stadium = null!;

    private readonly Dictionary<int, Material> materials = []; // materials of the fans, by haze in multiples of HazeStep
    private float thickness; // extra haze while the ball is in play, as a share of HazeInPlay

    /// <summary>Returns the material for people with this much haze in front of them, 0 to 1.</summary>
    public Material MaterialFor(float haze)
    {
        var step = (int)MathF.Round(haze / HazeStep);
        if (!materials.TryGetValue(step, out var material))
        {
            material = new Material(SpriteEffect.Distant) { Amount = step * HazeStep, Color = Stadium.Haze, Light = Stadium.Light };
            materials.Add(step, material);
        }
        return material;
    }

    protected override void OnFrame()
    {
        var isCalm = LevelController.instance is { gameState: GameState.playing } && CrowdController.instance is not { IsCheering: true };
        var next = Math.Clamp(isCalm ? 1 : 0, thickness - FadeOutSpeed * Clock.Delta, thickness + FadeInSpeed * Clock.Delta);
        if (next == thickness) return;
        thickness = next;
        foreach (var (step, material) in materials) material.Amount = float.Lerp(step * HazeStep, 1, HazeInPlay * thickness);
    }
}
