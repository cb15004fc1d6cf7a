using SpecialType = FumbleStar.Special.SpecialType;

namespace FumbleStar;

/// <summary>
/// Makes the computer's team use its specials, such as the juggernaut. After a random time, it starts the first special that suits the
/// situation.
/// </summary>
public sealed class SpecialAIController : Component
{
    /// <summary>Chance at each check, 0 to 1, to use the juggernaut in any situation.</summary>
    private const float JuggernautAnywayChance = 0.3f;

    /// <summary>If a ball carrier of team 1 is further to the right than this x, the computer may use a ball bomb.</summary>
    private const float ThreateningX = 5;

    private readonly HashSet<int> usedSpecials = []; // indices of the special moves used in this match
    private float? untilNextSpecial;                 // seconds until the next special may start; null until a new time is picked

    protected override void OnWake() => Subscribe(GameplayController.OnGameRestarted, BeginNewMatch);

    private void BeginNewMatch()
    {
        if (LevelController.instance?.gameState == GameState.ready) usedSpecials.Clear();
    }

    protected override void OnFrame()
    {
        if (LevelController.instance is not { levelSetting: { enableAISpecials: true } settings } match) return;
        if (!settings.aiSpecialsEnabledForGameTypes.Contains(match.GameType)) return;
        untilNextSpecial ??= World.GameRandom.Range(settings.aiSpecialIntervalTimeRange);
        if (untilNextSpecial > 0) untilNextSpecial -= Clock.Delta;
        else if (match.gameState == GameState.playing && SpecialController.instance is { } specials)
            UseFirstUseful(specials, settings.singleUseSpecials);
    }

    private void UseFirstUseful(SpecialController specials, bool singleUse)
    {
        for (var i = 0; i < specials.opponentSpecials.Specials.Length; i++)
        {
            if (singleUse && usedSpecials.Contains(i)) continue;
            if (specials.opponentSpecials.GetIfReady(i) is not { Quantity: > 0 } special || !CheckSpecialConditions(special)) continue;
            TestSpecial(i);
            usedSpecials.Add(i);
            untilNextSpecial = null;
            return;
        }
    }

    /// <summary>Starts a special at once, in any situation. The index refers to the list of the opponent's specials.</summary>
    public void TestSpecial(int index) => SpecialController.instance?.StartP2Special(index);

    /// <summary>
    /// Returns true if the special suits the situation. The juggernaut special is sometimes also used in other situations.
    /// </summary>
    public bool CheckSpecialConditions(UserSpecial special)
    {
        var carrier = LevelController.instance?.ball?.Owner;
        return special.special?.Type switch
        {
            SpecialType.Juggernaut => World.GameRandom.NextBool(JuggernautAnywayChance) || carrier is { isPlayer1: false } && carrier.X < 0,
            SpecialType.TeamSpeed => carrier is { isPlayer1: false },
            SpecialType.BallBomb => carrier is { isPlayer1: true } && carrier.X > ThreateningX,
            _ => false,
        };
    }
}
