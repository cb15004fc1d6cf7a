using Engine;
using FumbleStar;
using Direction = FumbleStar.Direction;

namespace Tests;

/// <summary>Two teams that spectators watch, and characters who do one thing of their trees.</summary>
public abstract class ActionFixture : CharacterFixture
{
    protected ActionFixture()
    {
        Field.Match.spectateMode = true;
        Field.Match.behaviourSettings = [new BehaviourSettings()];
        Field.Match.team1AIController = new SceneObject("Team 1").AddComponent<TeamAIController>();
        Field.Match.team2AIController = new SceneObject("Team 2").AddComponent<TeamAIController>(team => team.team2 = true);
    }

    /// <summary>Lets a character's tree consist of this action, and gives it its first turn.</summary>
    protected TaskResult Act(PlayerController player, string action)
    {
        var tree = player.behavior!.behaviorTree;
        tree.Play(new TreeAsset("test", $"bool Debugging\nfloat X\nint N\nobject Who\n{action}"));
        tree.Enabled = true;
        Pass(World.Clock.PhysicsStep);
        return tree.Result;
    }

    /// <summary>Which way it is asked to run.</summary>
    protected static Direction? WayOf(PlayerController player) =>
        player.forwardButtonState == player.backwardButtonState ? null
        : player.forwardButtonState == ButtonState.Down ? player.forward : player.forward.Opposite();
}
