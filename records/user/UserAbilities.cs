namespace FumbleStar;

/// <summary>A special that the user has. Its effect and duration grow with its level.</summary>
public sealed class UserSpecial
{
    public int Id, ItemId, UserId, Level, Quantity, Uses;
    [JsonIgnore] public Special? special; // the one that ItemId names

    /// <summary>Seconds.</summary>
    public float Duration => special is null ? 0 : special.Duration + special.DurationUpgradeFactor * Level;

    public float Effect => special is null ? 0 : special.Effect + special.EffectUpgradeFactor * Level;
}

public sealed class UserPlay
{
    public int Id, UserId, ItemId, Uses;
}
