namespace FumbleStar;

/// <summary>Its place in the team's order, 0 for the last man.</summary>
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

/// <summary>1 for the team that attacks to the right, 2 for the other one.</summary>
public sealed class GetThisPlayerTeamNumber : ConditionalTask
{
    public Shared<int> storeValue = 0;

    protected override TaskResult Play()
    {
        storeValue.Value = IsTeam1 ? 1 : 2;
        return TaskResult.Success;
    }
}

/// <summary>Whether it shadows an opponent.</summary>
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

/// <summary>Reads the settings of its difficulty into the variables again.</summary>
public sealed class GetAISettings : ConditionalTask
{
    protected override bool CanBeAskedAgain => false;

    protected override TaskResult Play()
    {
        behavior?.ApplyBehaviourSettings();
        return Answer(behavior is not null);
    }
}

/// <summary>What the opponent's director makes of the score, and what its team likes to do.</summary>
public sealed class GetMentalityAndPlayStyle : ConditionalTask
{
    public Shared<int> storeMentality = 0, storePlayStyle = 0;

    protected override TaskResult Play()
    {
        var director = ControlledBehaviourController.instance;
        storeMentality.Value = (int)(director?.currentMentality ?? 0);
        storePlayStyle.Value = (int)(director?.currentPlayStyle ?? 0);
        return Answer(director is not null);
    }
}

/// <summary>A value, and by chance up to so much more.</summary>
public sealed class GetVariedValue : ConditionalTask
{
    public Shared<float> VariedValue = 0, OriginalValue = 0, Variation = 0;

    protected override bool CanBeAskedAgain => false;
    protected override void OnReset() => VariedValue.Value = OriginalValue;

    protected override TaskResult Play()
    {
        VariedValue.Value = OriginalValue + Chance.Range(0, Variation);
        return TaskResult.Success;
    }
}
