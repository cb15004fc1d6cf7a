namespace FumbleStar;

/// <summary>Base of tasks that only set a value.</summary>
public abstract class SetterTask : ConditionalTask
{
    protected override bool CanBeRepeated => false;
}

/// <summary>Sets the message for developers that says what the character is doing.</summary>
public sealed class SetActionMessage : SetterTask
{
    public string actionMessage = "";

    protected override TaskResult Play()
    {
        behavior?.SetCurrentActionMessage(actionMessage);
        return TaskResult.Success;
    }
}

public sealed class SetBlocking : SetterTask
{
    public Shared<bool> setValue = false;

    protected override TaskResult Play()
    {
        thisPlayer.isBlocking = setValue;
        return TaskResult.Success;
    }
}

public sealed class SetPlayerMentality : SetterTask
{
    public PlayerAIMentality mentality;

    protected override TaskResult Play()
    {
        behavior?.SetCurrentMentality(mentality);
        return TaskResult.Success;
    }
}

/// <summary>Makes this character chase the ball until its team assigns the roles again.</summary>
public sealed class SetChasingPlayer : ActionTask
{
    public Shared<int> teamNumber = 0;
    public Shared<bool> onlySetIfNull = false; // if true, a character that chases the ball already keeps this role

    protected override TaskResult Play()
    {
        if (ControllerOf(teamNumber) is { } team && !(onlySetIfNull && team.chasingPlayer is not null)) team.SetChasingPlayer(thisPlayer);
        return TaskResult.Success;
    }
}

/// <summary>Starts or stops shadowing an opponent.</summary>
public sealed class SetTrackedPlayer : ActionTask
{
    public Shared<SceneObject?> trackPlayerObject = new();
    public bool StopTracking;

    protected override TaskResult Play()
    {
        if (StopTracking) behavior?.StopTracking();
        else if (trackPlayerObject.Value.OrNull()?.GetComponent<PlayerController>() is { } opponent) behavior?.StartTracking(opponent);
        else return TaskResult.Failure;
        return TaskResult.Success;
    }
}
