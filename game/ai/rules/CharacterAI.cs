namespace CharacterAI;

/// <summary>Lets a character follow rules in place of a behaviour tree.</summary>
public sealed class CharacterAI : Component
{
    public bool active;
    public AIBehaviour? behaviour;
    public PlayerController playerController = null!;

    protected override void OnFrame()
    {
        if (!active || behaviour is null) return;
        foreach (var group in behaviour.actionGroups)
        {
            if (!AllHold(group.conditions)) continue;
            foreach (var possible in group.actions)
                if (possible.action is { } action && AllHold(possible.conditions)) Perform(action);
        }
    }

    private void Perform(AIAction action)
    {
        action.player = playerController;
        action.PerformAction();
    }

    private bool AllHold(List<ConditionalComparison> conditions)
    {
        foreach (var condition in conditions)
            if (!condition.Compare(playerController)) return false;
        return conditions.Count > 0;
    }
}
