namespace FumbleStar;

// One press of one button each. They fail where the character can't do it now.

public sealed class PerformJump : ActionTask
{
    protected override TaskResult Play()
    {
        if (!thisPlayer.inputController.CanJump()) return TaskResult.Failure;
        thisPlayer.AIStartJump(delay: 0);
        return TaskResult.Success;
    }
}

/// <summary>A somersault, in the air.</summary>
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
        if (thisPlayer.isUserControlling || Ball is null || !TeamMayTackle || !thisPlayer.inputController.CanTackle()) return TaskResult.Failure;
        thisPlayer.Tackle();
        return TaskResult.Success;
    }
}

/// <summary>Jumps, and comes down on an opponent.</summary>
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

/// <summary>Jumps, and throws from up there.</summary>
public sealed class PerformJumpThrow : ActionTask
{
    public Shared<bool> forceQuickThrow = false; // never take aim

    protected override TaskResult Play()
    {
        thisPlayer.AIJumpThrow(forceQuickThrow);
        return TaskResult.Success;
    }
}

// --- Words of the trees that press nothing ---

/// <summary>Goes on with what it is doing.</summary>
public sealed class PerformIdle : ActionTask
{
    protected override TaskResult Play() => TaskResult.Success;
}

/// <summary>Nobody dives without an opponent.</summary>
public sealed class PerformDive : ActionTask
{
    protected override TaskResult Play() => TaskResult.Failure;
}

/// <summary>There is somebody to pass to, and no other throw on its way.</summary>
public sealed class PerformPass : ActionTask
{
    public Shared<SceneObject?> receiverObject = new();

    protected override TaskResult Play() =>
        Answer(receiverObject.Value.OrNull() is not null && thisPlayer.state is not (PlayerState.ChargingThrow or PlayerState.Throwing));
}

/// <summary>Waits until the tree turns to something else.</summary>
public sealed class PerformKick : ActionTask
{
    protected override TaskResult Play() => TaskResult.Running;
}
