namespace FumbleStar;

/// <summary>The user's team plays in the kit in which it has met its opponents, also once more against the same.</summary>
public sealed class KitWatch(World world) : Watch(patience: 2)
{
    private PlayerCharacterSpriteController? met; // It has gone by then, and still knows what it wore last.

    protected override string? Look(double now)
    {
        if (LoadingSceneController.instance is not null) met = FindOwn() ?? met;
        else if (MiniMenuController.instance is not null) met = null;
        else if (met is not null && LevelController.instance is { finishedSpawningPlayers: true, miniGameMode: false } match)
            return match.Player1Characters.Select(static player => KitOf(player.GetComponent<PlayerCharacterSpriteController>()!)).FirstOrDefault(worn => worn != KitOf(met)) is { } other
                ? $"the team plays in {other}, and came in {KitOf(met)}" : null;
        return null;
    }

    /// <summary>On the page where the teams meet, the user's stands on the left.</summary>
    private PlayerCharacterSpriteController? FindOwn() =>
        world.FindComponent<MatchMakingScreenController>()?.GetComponentsInChildren<UIPlayerCharacterController>().MinBy(static figure => figure.Transform.Position.X)?.Dress;

    private static string KitOf(PlayerCharacterSpriteController figure) => $"{figure.jersey?.ShortCode}, {figure.pants?.ShortCode}, {figure.helmet?.ShortCode} and {figure.boots?.ShortCode}";
}
