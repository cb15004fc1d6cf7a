namespace CharacterAI;

/// <summary>Something that a character can be told to do.</summary>
public class AIAction
{
    public int triggeredCount;
    public List<AIVariable> variables = [];

    /// <summary>Who does it.</summary>
    [JsonIgnore] public PlayerController? player;

    public virtual void PerformAction() { }
}

/// <summary>Names a place. Nobody runs there yet.</summary>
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
