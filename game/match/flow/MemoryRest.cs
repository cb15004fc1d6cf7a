namespace FumbleStar;

/// <summary>Collects garbage and tidies textures during the celebration of a score, so that neither interrupts play.</summary>
internal sealed class MemoryRest : Component
{
    protected override void OnWake() => Subscribe(GameplayController.OnGameStateChanged, CollectAfterScore);

    private void CollectAfterScore(GameState state)
    {
        if (state != GameState.celebrating) return;
        GC.Collect(generation: 0); // Objects from a play are young. A full collection would take too long.
        World.Painter?.Tidy();
    }
}
