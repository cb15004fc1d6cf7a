namespace FumbleStar;

/// <summary>
/// Makes the character run until another action stops it. The first tick starts the run and succeeds. Further ticks return Running until
/// chargeTime seconds have passed.
/// </summary>
public sealed class PerformRun : ActionTask
{
    public Direction direction; // direction for team 1; mirrored for team 2
    public Shared<float> chargeTime = 0, chargeTimeMin = 0, chargeTimeMax = 0;
    public Shared<bool> randomChargeTime = false;

    protected override TaskResult Play()
    {
        if (thisPlayer.chargingLongThrow) thisPlayer.StopChargingThrow();
        if (!thisPlayer.inputController.CanRun())
        {
            StopWork();
            return TaskResult.Failure;
        }
        if (Work is { Done: false }) return TaskResult.Running;
        if (Work is null) StartWork(ChargeRun());
        else StopWork();
        return TaskResult.Success;
    }

    private IEnumerator<Wait> ChargeRun()
    {
        thisPlayer.Run(OwnDirection(direction));
        yield return Wait.Seconds(randomChargeTime ? GameRandom.Range(chargeTimeMin, chargeTimeMax) : chargeTime);
    }
}
