namespace Tools;

/// <summary>In a match and its rematch, the user's team must wear the kit that was shown on the loading screen.</summary>
public sealed class KitCheck(World world) : GameCheck(patience: 2)
{
    // A player of the user's team on the loading screen; destroyed by now, but its fields can still be read.
    private PlayerCharacterSpriteController? shownBefore;

    protected override string? Check(double now)
    {
        if (LoadingSceneController.instance is not null) shownBefore = FindOwn() ?? shownBefore;
        else if (MiniMenuController.instance is not null) shownBefore = null;
        else if (shownBefore is not null && LevelController.instance is { finishedSpawningPlayers: true, miniGameMode: false } match)
        {
            var kits = match.Player1Characters.Select(static player => KitOf(player.GetComponent<PlayerCharacterSpriteController>()!));
            if (kits.FirstOrDefault(worn => worn != KitOf(shownBefore)) is { } other)
                return $"the team plays in {other}, but was shown before in {KitOf(shownBefore)}";
        }
        return null;
    }

    /// <summary>Finds a player of the user's team on the loading screen. The team is on the left there.</summary>
    private PlayerCharacterSpriteController? FindOwn() =>
        world.FindComponent<MatchMakingScreenController>()?.GetComponentsInChildren<UIPlayerCharacterController>()
            .MinBy(static figure => figure.Transform.Position.X)?.Sprites;

    private static string KitOf(PlayerCharacterSpriteController figure) =>
        $"{figure.jersey?.ShortCode}, {figure.pants?.ShortCode}, {figure.helmet?.ShortCode} and {figure.boots?.ShortCode}";
}
