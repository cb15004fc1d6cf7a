namespace FumbleStar;

/// <summary>Succeeds unless the computer players of this character's team are switched off.</summary>
public sealed class IsAIActive : ConditionalTask
{
    protected override TaskResult Play() => ToResult(!levelController.IsAiStopped(thisPlayer.InTeam2));
}

/// <summary>Succeeds if no user steers this character.</summary>
public sealed class UserNotControlling : ConditionalTask
{
    protected override TaskResult WithoutCharacter => TaskResult.Success;
    protected override TaskResult Play() => ToResult(!thisPlayer.isUserControlling);
}

/// <summary>Succeeds if a user plays for this character's team.</summary>
public sealed class IsUsersTeammate : ConditionalTask
{
    protected override TaskResult Play() => ToResult(HasUser);
}

/// <summary>Succeeds once after the character's role has changed or the match has ended, so that the tree starts again.</summary>
public sealed class CheckInterruptStatus : ActionTask
{
    protected override TaskResult Play()
    {
        if (behavior is not { interrupt: true }) return TaskResult.Failure;
        behavior.interrupt = false;
        return TaskResult.Success;
    }
}

/// <summary>Succeeds, then fails for the cooldown time. That time passes only in frames in which the tree ticks this task.</summary>
public sealed class CooldownTimer : ConditionalTask
{
    public Shared<float> cooldownTime = 0, randomMin = 0, randomMax = 0;
    public Shared<bool> random = false;

    private bool coolingDown;
    private float timer, duration;

    protected override bool CanBeRepeated => false;

    protected override void OnReset() => (coolingDown, timer) = (false, 0);

    protected override TaskResult Play()
    {
        if (coolingDown)
        {
            timer += Clock.Delta;
            coolingDown = timer < duration;
            return TaskResult.Failure;
        }
        (coolingDown, timer) = (true, 0);
        duration = random ? GameRandom.Range(randomMin, randomMax) : cooldownTime;
        return TaskResult.Success;
    }
}
