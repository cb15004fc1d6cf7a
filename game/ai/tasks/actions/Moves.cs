namespace FumbleStar;

/// <summary>Makes the character jump. Fails if it can't jump at the moment.</summary>
public sealed class PerformJump : ActionTask
{
    protected override TaskResult Play()
    {
        if (!thisPlayer.inputController.CanJump()) return TaskResult.Failure;
        thisPlayer.AIStartJump(delay: 0);
        return TaskResult.Success;
    }
}

/// <summary>Makes a somersault in the air.</summary>
public sealed class PerformFlip : ActionTask
{
    protected override TaskResult Play()
    {
        thisPlayer.Flip();
        return TaskResult.Success;
    }
}

public sealed class PerformTackle : ActionTask
{
    protected override TaskResult Play()
    {
        if (thisPlayer.isUserControlling || Ball is null) return TaskResult.Failure;
        if (!TeamMayTackle || !thisPlayer.inputController.CanTackle()) return TaskResult.Failure;
        thisPlayer.Tackle();
        return TaskResult.Success;
    }
}

/// <summary>Jumps, then dives at an opponent.</summary>
public sealed class PerformJumpTackle : ActionTask
{
    public Shared<float> minTime = 0, maxTime = 0; // seconds between the jump and the dive

    protected override TaskResult Play()
    {
        if (!thisPlayer.inputController.CanTackle()) return TaskResult.Failure;
        thisPlayer.AIJumpTackle(minTime, maxTime);
        return TaskResult.Success;
    }
}

public sealed class PerformQuickThrow : ActionTask
{
    protected override TaskResult Play()
    {
        if (thisPlayer.isUserControlling || Ball is null || !thisPlayer.inputController.CanQuickThrow()) return TaskResult.Failure;
        thisPlayer.QuickThrow();
        return TaskResult.Success;
    }
}

/// <summary>Jumps, and throws in the air.</summary>
public sealed class PerformJumpThrow : ActionTask
{
    public Shared<bool> forceQuickThrow = false; // always make a quick throw, never a long one

    protected override TaskResult Play()
    {
        thisPlayer.AIJumpThrow(forceQuickThrow);
        return TaskResult.Success;
    }
}

// --- Tasks that press no button ---

/// <summary>Succeeds without doing anything.</summary>
public sealed class PerformIdle : ActionTask
{
    protected override TaskResult Play() => TaskResult.Success;
}

/// <summary>Does nothing, and always fails. Kept because behaviour trees may name this task.</summary>
public sealed class PerformDive : ActionTask
{
    protected override TaskResult Play() => TaskResult.Failure;
}

/// <summary>Succeeds if there is a receiver and no other throw is under way. Doesn't throw.</summary>
public sealed class PerformPass : ActionTask
{
    public Shared<SceneObject?> receiverObject = new();

    protected override TaskResult Play() =>
        ToResult(receiverObject.Value.OrNull() is not null && thisPlayer.state is not (PlayerState.ChargingThrow or PlayerState.Throwing));
}

/// <summary>Does nothing until the tree aborts it. Kept because behaviour trees may name this task.</summary>
public sealed class PerformKick : ActionTask
{
    protected override TaskResult Play() => TaskResult.Running;
}
