using CharacterAI;
using FumbleStar;
using Comparison = CharacterAI.ConditionalComparison.Comparison;
using Condition = CharacterAI.ConditionalComparison.Condition;

namespace Tests;

/// <summary>Characters that follow rules in place of a tree.</summary>
public class RuleTests : CharacterFixture
{
    private static readonly ConditionalComparison
        First = new() { condition = Condition.PlayerIndex, intValue = 0 },
        Idles = new() { condition = Condition.PlayerState, playerStateValue = PlayerState.Idling },
        OnTheRight = new() { condition = Condition.PlayerPosition, comparison = Comparison.GreaterThan, floatValue = 0 },
        Leads = new() { condition = Condition.TeamScore, comparison = Comparison.GreaterThanOrEqualTo };

    public static TheoryData<ConditionalComparison[], ConditionalComparison[], bool> Rules => new()
    {
        { [First], [First, Idles], true },
        { [First], [OnTheRight, Idles], false }, // all must hold
        { [OnTheRight], [First], false },
        { [], [First], false },                  // what has no conditions is never done
        { [First], [], false },
        { [Leads], [First], false },             // nobody looks that up yet
    };

    [Theory]
    [MemberData(nameof(Rules), DisableDiscoveryEnumeration = true)]
    public void Only_a_rule_whose_conditions_all_hold_is_followed(ConditionalComparison[] group, ConditionalComparison[] action, bool done)
    {
        var player = Field.AddPlayer(-3);
        Pass(0.1);
        player.Object.AddComponent<CharacterAI.CharacterAI>(rules =>
        {
            (rules.active, rules.playerController) = (true, player);
            rules.behaviour = new AIBehaviour
            {
                actionGroups = [new ActionGroup { conditions = [.. group], actions = [new ConditionalAction { conditions = [.. action], action = new Tackle() }] }],
            };
        });
        Pass(0.05);
        Assert.Equal(done, player.state == PlayerState.Tackling);
    }

    [Theory]
    [InlineData(2, 3, Comparison.GreaterThan, true)]
    [InlineData(2, 0.5, Comparison.GreaterThan, false)] // both directions count
    [InlineData(-2, -3, Comparison.GreaterThan, false)]
    [InlineData(1, 1, Comparison.NotEqualTo, true)]     // here the depth counts as well
    public void A_velocity_is_greater_only_if_it_is_so_in_both_directions(float x, float y, Comparison comparison, bool holds) =>
        Assert.Equal(holds, ConditionalComparison.CompareVector3s(new(x, y, -5), new(1, 1, 0), comparison));
}
