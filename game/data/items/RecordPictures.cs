namespace FumbleStar;

/// <summary>Finds the sprites that records name.</summary>
public static class RecordPictures
{
    public static Sprite? GetSprite(this Emote emote) => SpriteManager.Instance.GetEmoteSprite(emote.SpriteName);

    public static Sprite? GetEmblem(this Special special) => SpriteManager.Instance.GetMenuGameplaySprite($"UI-Special_{special.Emblem}");

    public static Sprite? GetEmblem(this League league) => SpriteManager.Instance.GetEmblemSprite(league.EmblemName);

    public static Sprite? GetEmblem(this Tournament cup) => SpriteManager.Instance.GetEmblemSprite($"Emblems-{cup.Emblem}");
    public static Sprite? GetTrophy(this Tournament cup) => SpriteManager.Instance.GetEmblemSprite($"Emblems-{cup.Trophy}");

    /// <summary>Returns the team's emblem in the colours that the team has chosen.</summary>
    public static Sprite? GetEmblem(this Team team) => team.emblem?.GetPicture(team.EmblemVariant);

    /// <summary>Returns an emblem in one of its colour variants; 0 and 1 are the original.</summary>
    public static Sprite? GetPicture(this Emblem emblem, int variant) =>
        SpriteManager.Instance.GetEmblemVariantSprite($"{emblem.ShortCode}{Math.Max(1, variant)}")
        ?? SpriteManager.Instance.GetTeamEmblemSprite(emblem.ShortCode);

    /// <summary>
    /// Returns a part of the face that was drawn for this player alone: "Head", "Hair", "Beard", "FaceUnderlay" or "FaceOverlay".
    /// Null if the player has no such part.
    /// </summary>
    public static Sprite? GetOwnPicture(this Player player, string part) => Resources.FindSprite($"Items/Players/{player.ShortCode}", part);
}
