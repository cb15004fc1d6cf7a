namespace FumbleStar;

/// <summary>
/// An animated fan, who fidgets now and then and reacts to touchdowns. Each of these animations calls <see cref="SetIdling"/> at its end.
/// </summary>
public sealed class CrowdMemberController : Component
{
    public enum Support { Neutral = 0, Team1 = 1, Team2 = 2 }

    private const int IdleActionCount = 4;

    public Support supports;
    public float minIdleActionTime = 4, maxIdleActionTime = 15; // least and most seconds until the fan fidgets again

    /// <summary>False while the fan fidgets or reacts to a touchdown.</summary>
    public bool idling { get; private set; } = true;

    private Animator animator = null!;
    private float idleTimer, idleActionTime;
    private Routine? trigger;

    protected override void OnEnable()
    {
        animator = GetComponent<Animator>()!;
        Subscribe(GameplayController.OnMatchEvent, Instance_OnMatchEvent);
        PickIdleActionTime();
    }

    protected override void OnFrame()
    {
        if (!idling) return;
        idleTimer += Clock.Delta;
        if (idleTimer < idleActionTime) return;
        idleTimer = 0;
        PickIdleActionTime();
        IdleAction();
    }

    private void PickIdleActionTime() => idleActionTime = World.CosmeticRandom.Range(minIdleActionTime, maxIdleActionTime);

    public void SetIdling() => idling = true;

    public void IdleAction() => SetTrigger($"IdleAction{World.CosmeticRandom.Range(1, IdleActionCount + 1)}");

    public void SetTrigger(string trigger)
    {
        RestartRoutine(ref this.trigger, SetAnimationTrigger(trigger));
        idling = trigger == "Idle";
    }

    /// <summary>Starts an animation with a random delay and speed, so that the fans don't move in unison.</summary>
    private IEnumerator<Wait> SetAnimationTrigger(string trigger)
    {
        yield return Wait.Seconds(World.CosmeticRandom.Range(0.1f, 0.5f));
        animator.Speed = World.CosmeticRandom.Range(0.8f, 1.1f);
        animator.SetTrigger(trigger);
    }

    private void Instance_OnMatchEvent(MatchEventType type, Player player, bool team2)
    {
        if (type != MatchEventType.Touchdown) return;
        var othersScored = supports == (team2 ? Support.Team1 : Support.Team2);
        SetTrigger(othersScored ? "ArmsUp" : "OverheadClap");
    }
}
