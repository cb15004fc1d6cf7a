namespace FumbleStar;

/// <summary>A special ability, which breaks the normal rules of play. Teams charge it up during a match.</summary>
public sealed class Special : Item
{
    public enum SpecialType
    {
        RocketPass = 1,
        Juggernaut = 2,
        TrailBlazer = 3,
        SpotKick = 4,
        SuperSlide = 5,
        BadCall = 6,
        RogueCheerleader = 7,
        ManUp = 8,
        TeamSpeed = 9,
        BallBomb = 10,
    }

    public enum SpecialTarget { Player = 1, OpponentPlayer = 2, Team = 3, OpponentTeam = 4, Match = 6 }

    public enum SpecialStyle { DEFENSIVE = 1, OFFENSIVE = 2, REMOTE = 3 }

    public string Emblem = ""; // name of the special's picture
    public string Description = "";
    public SpecialType Type;
    public SpecialStyle Style;

    public float Duration; // seconds
    public float Effect; // strength of the effect, whose unit depends on the type
    public float DurationUpgradeFactor; // seconds that each level of the special adds to its duration
    public float EffectUpgradeFactor;

    public int CashUpgradeCost;
    public float CashUpgradeMultiplier;

    public SpecialTarget GetTarget() => Type switch
    {
        SpecialType.RocketPass or SpecialType.Juggernaut or SpecialType.TrailBlazer or SpecialType.SpotKick or SpecialType.SuperSlide =>
            SpecialTarget.Player,
        SpecialType.BadCall or SpecialType.RogueCheerleader => SpecialTarget.OpponentTeam,
        SpecialType.ManUp or SpecialType.TeamSpeed => SpecialTarget.Team,
        _ => SpecialTarget.Match,
    };
}
