namespace CharacterAI;

/// <summary>Action that a rule makes a character perform.</summary>
public class AIAction
{
    public int triggeredCount;
    public List<AIVariable> variables = [];

    /// <summary>Character that performs the action.</summary>
    [JsonIgnore] public PlayerController? player;

    public virtual void PerformAction() { }
}

/// <summary>Action that does nothing. It only has a variable for the target position.</summary>
public sealed class RunToPosition : AIAction
{
    public RunToPosition() => variables.Add(new() { name = "X Position", type = AIVariableType.Float });
}

public sealed class SetState : AIAction
{
    public PlayerState newState;

    public SetState() => variables.Add(new() { name = "New State", type = AIVariableType.PlayerState });

    public override void PerformAction() => player?.SetState(newState);
}

public sealed class Tackle : AIAction
{
    public override void PerformAction() => player?.Tackle();
}
