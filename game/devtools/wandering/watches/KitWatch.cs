namespace FumbleStar;

/// <summary>The user's team plays in the kit in which it has met its opponents, also once more against the same.</summary>
public sealed class KitWatch(World world) : Watch(patience: 2)
{
    private string? shown;

    protected override string? Look(double now)
    {
        if (LoadingSceneController.instance is not null) shown = Shown() ?? shown;
        else if (MiniMenuController.instance is not null) shown = null;
        else if (LevelController.instance is { finishedSpawningPlayers: true, miniGameMode: false } match && shown is not null)
            return match.Player1Characters.Select(static player => KitOf(player.GetComponent<PlayerCharacterSpriteController>())).FirstOrDefault(worn => worn != shown) is { } other
                ? $"the team plays in {other}, and came in {shown}" : null;
        return null;
    }

    /// <summary>On the page where the teams meet, the user's stands on the left.</summary>
    private string? Shown() => KitOf(world.FindComponents<UIPlayerCharacterController>().MinBy(static figure => figure.Transform.Position.X)?.Dress);

    private static string? KitOf(PlayerCharacterSpriteController? figure) => figure?.jersey is null ? null : $"{figure.jersey.ShortCode}, {figure.pants?.ShortCode}, {figure.helmet?.ShortCode} and {figure.boots?.ShortCode}";
}
