namespace FumbleStar;

/// <summary>Has memory and textures put in order while time stands still for a score, so that neither needs to halt play.</summary>
internal sealed class MemoryRest : Component
{
    protected override void OnWake() => Hears(GameplayController.OnGameStateChanged, TidyAfterScore);

    private void TidyAfterScore(GameState state)
    {
        if (state != GameState.celebrating) return;
        GC.Collect(generation: 0); // What plays leave behind is young; to search the rest of memory would take too long.
        World.Painter?.Tidy();
    }
}
