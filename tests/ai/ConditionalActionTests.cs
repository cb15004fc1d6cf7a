using CharacterAI;
using FumbleStar;
using Comparison = CharacterAI.ConditionalComparison.Comparison;
using Condition = CharacterAI.ConditionalComparison.Condition;

namespace Tests;

/// <summary>Players that follow conditional actions instead of a behaviour tree.</summary>
public class ConditionalActionTests : CharacterFixture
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
        { [], [First], false },                  // a group without conditions never runs
        { [First], [], false },
        { [Leads], [First], false },             // TeamScore is not evaluated yet
    };

    [Theory]
    [MemberData(nameof(Rules), DisableDiscoveryEnumeration = true)]
    public void An_action_runs_only_if_all_conditions_of_it_and_its_group_hold(
        ConditionalComparison[] group, ConditionalComparison[] action, bool done)
    {
        var player = Field.AddPlayer(-3);
        AdvanceTime(0.1);
        player.Object.AddComponent<CharacterAI.CharacterAI>(rules =>
        {
            (rules.active, rules.playerController) = (true, player);
            rules.behaviour = new AIBehaviour
            {
                actionGroups =
                [
                    new ActionGroup
                    {
                        conditions = [.. group],
                        actions = [new ConditionalAction { conditions = [.. action], action = new Tackle() }],
                    },
                ],
            };
        });
        AdvanceTime(0.05);
        Assert.Equal(done, player.state == PlayerState.Tackling);
    }

    [Theory]
    [InlineData(2, 3, Comparison.GreaterThan, true)]
    [InlineData(2, 0.5, Comparison.GreaterThan, false)] // y is not greater
    [InlineData(-2, -3, Comparison.GreaterThan, false)]
    [InlineData(1, 1, Comparison.NotEqualTo, true)]     // inequality also compares z
    public void A_vector_is_greater_only_if_both_x_and_y_are(float x, float y, Comparison comparison, bool holds) =>
        Assert.Equal(holds, ConditionalComparison.CompareVector3s(new(x, y, -5), new(1, 1, 0), comparison));
}
