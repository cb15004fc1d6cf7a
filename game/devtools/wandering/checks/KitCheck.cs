namespace FumbleStar;

/// <summary>The user's team must play in the kit in which it has met its opponents, also in a rematch.</summary>
public sealed class KitCheck(World world) : GameCheck(patience: 2)
{
    private PlayerCharacterSpriteController? met; // destroyed when the match begins, but its fields can still be read

    protected override string? Check(double now)
    {
        if (LoadingSceneController.instance is not null) met = FindOwn() ?? met;
        else if (MiniMenuController.instance is not null) met = null;
        else if (met is not null && LevelController.instance is { finishedSpawningPlayers: true, miniGameMode: false } match)
            return match.Player1Characters.Select(static player => KitOf(player.GetComponent<PlayerCharacterSpriteController>()!)).FirstOrDefault(worn => worn != KitOf(met)) is { } other
                ? $"the team plays in {other}, and came in {KitOf(met)}" : null;
        return null;
    }

    /// <summary>Finds a player of the user's team, which is on the left where the teams meet.</summary>
    private PlayerCharacterSpriteController? FindOwn() =>
        world.FindComponent<MatchMakingScreenController>()?.GetComponentsInChildren<UIPlayerCharacterController>().MinBy(static figure => figure.Transform.Position.X)?.Sprites;

    private static string KitOf(PlayerCharacterSpriteController figure) => $"{figure.jersey?.ShortCode}, {figure.pants?.ShortCode}, {figure.helmet?.ShortCode} and {figure.boots?.ShortCode}";
}
