using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>A spectated match between two computer teams, whose players run single actions of behaviour trees.</summary>
public abstract class ActionFixture : CharacterFixture
{
    protected ActionFixture()
    {
        Field.Match.spectateMode = true;
        Field.Match.behaviourSettings = [new BehaviourSettings()];
        Field.Match.team1AIController = new SceneObject("Team 1").AddComponent<TeamAIController>();
        Field.Match.team2AIController = new SceneObject("Team 2").AddComponent<TeamAIController>(team => team.team2 = true);
    }

    /// <summary>Replaces the player's behaviour tree by one action and runs it for a physics step.</summary>
    protected TaskResult Act(PlayerController player, string action)
    {
        var tree = player.behavior!.behaviorTree;
        tree.Play(new TreeAsset("test", $"bool Debugging\nfloat X\nint N\nobject Who\n{action}"));
        tree.Enabled = true;
        AdvanceTime(World.Clock.PhysicsStep);
        return tree.Result;
    }

    /// <summary>Direction in which the player is told to run, null if it is told to stand.</summary>
    protected static Direction? RunDirectionOf(PlayerController player) =>
        player.forwardButtonState == player.backwardButtonState ? null
        : player.forwardButtonState == ButtonState.Down ? player.forward : player.forward.Opposite();
}
