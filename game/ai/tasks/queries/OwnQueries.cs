namespace FumbleStar;

/// <summary>Stores the character's place in the team's order; 0 is nearest to the team's own end zone.</summary>
public sealed class GetThisPlayerIndex : ConditionalTask
{
    public Shared<int> storeValue = 0;

    protected override TaskResult Play()
    {
        if (behavior is null) return TaskResult.Failure;
        storeValue.Value = behavior.playerIndex;
        return TaskResult.Success;
    }
}

public sealed class GetThisPlayerPosition : ConditionalTask
{
    public Shared<float> storeValue = 0;

    protected override TaskResult Play()
    {
        storeValue.Value = ThisX;
        return TaskResult.Success;
    }
}

/// <summary>Stores the team's number: 1 attacks to the right, 2 to the left.</summary>
public sealed class GetThisPlayerTeamNumber : ConditionalTask
{
    public Shared<int> storeValue = 0;

    protected override TaskResult Play()
    {
        storeValue.Value = IsTeam1 ? 1 : 2;
        return TaskResult.Success;
    }
}

/// <summary>Stores whether the character shadows an opponent.</summary>
public sealed class GetThisPlayerTracking : ConditionalTask
{
    public Shared<bool> storeValue = false;

    protected override TaskResult Play()
    {
        if (behavior is null) return TaskResult.Failure;
        storeValue.Value = behavior.trackingPlayer;
        return TaskResult.Success;
    }
}

/// <summary>Writes the settings of the character's difficulty into the tree's variables again, with new random values.</summary>
public sealed class GetAISettings : ConditionalTask
{
    protected override bool CanBeRepeated => false;

    protected override TaskResult Play()
    {
        behavior?.ApplyBehaviourSettings();
        return ToResult(behavior is not null);
    }
}

/// <summary>
/// Stores the mentality and play style that the <see cref="ControlledBehaviourController"/> has chosen for the computer's team.
/// </summary>
public sealed class GetMentalityAndPlayStyle : ConditionalTask
{
    public Shared<int> storeMentality = 0, storePlayStyle = 0;

    protected override TaskResult Play()
    {
        var director = ControlledBehaviourController.instance;
        storeMentality.Value = (int)(director?.currentMentality ?? 0);
        storePlayStyle.Value = (int)(director?.currentPlayStyle ?? 0);
        return ToResult(director is not null);
    }
}

/// <summary>Stores a value plus a random amount from 0 to Variation.</summary>
public sealed class GetVariedValue : ConditionalTask
{
    public Shared<float> VariedValue = 0, OriginalValue = 0, Variation = 0;

    protected override bool CanBeRepeated => false;
    protected override void OnReset() => VariedValue.Value = OriginalValue;

    protected override TaskResult Play()
    {
        VariedValue.Value = OriginalValue + GameRandom.Range(0, Variation);
        return TaskResult.Success;
    }
}
