namespace FumbleStar;

/// <summary>A special ability of the user. Its effect and duration grow with its level.</summary>
public sealed class UserSpecial
{
    public int Id, ItemId, UserId, Level, Quantity, Uses;
    [JsonIgnore] public Special? special; // the catalogue's record, to which ItemId refers

    /// <summary>Duration of the effect in seconds.</summary>
    public float Duration => special is null ? 0 : special.Duration + special.DurationUpgradeFactor * Level;

    public float Effect => special is null ? 0 : special.Effect + special.EffectUpgradeFactor * Level;
}

public sealed class UserPlay
{
    public int Id, UserId, ItemId, Uses;
}
