namespace FumbleStar;

public enum AIChargeMethod { Time = 0, Power = 1 }

/// <summary>Takes aim, and throws after a certain time or with a certain power.</summary>
public sealed class PerformThrow : ActionTask
{
    public AIChargeMethod chargeMethod;

    // Seconds of charging, if chargeMethod is Time: a fixed value, and the limits of a random one.
    public Shared<float> chargeTime = 0, chargeTimeMin = 0, chargeTimeMax = 0;
    public Shared<bool> randomChargeTime = false;
    public Shared<bool> allowChargingMovement = false;                              // the character may walk forwards while it aims
    public Shared<float> movementChance = 0;                                        // chance to stand still although walking is allowed
    public Shared<bool> allowEvadingEvemy = false;                                  // true to react to opponents who come near

    // The character walks away from an opponent who is nearer than evadeEnemyRange, and throws if one is nearer than forceThrowEnemyRange.
    public Shared<float> evadeEnemyRange = 0, forceThrowEnemyRange = 0;

    // Power of the throw, if chargeMethod is Power: a fixed value, and the limits of a random one. 0 is the weakest throw, 1 the strongest.
    public Shared<float> power = 0, powerMin = 0, powerMax = 0;
    public Shared<bool> randomPower = false;

    // Nearest opponent. The task writes this variable while the character aims.
    public Shared<SceneObject?> closestEnemy = new();
    public Shared<bool> evadingEnemy = false; // a tree can set this to stop the walk forwards; reset when no opponent is near

    /// <summary>A throw counts as fully charged if its speed has not grown for this many seconds.</summary>
    private const float FullChargePause = 0.1f;

    protected override TaskResult Play()
    {
        if (Work is { Done: true })
        {
            StopWork();
            return TaskResult.Success;
        }
        if (Work is null && thisPlayer.state != PlayerState.ChargingThrow && !thisPlayer.throwing.IsArmSwinging)
        {
            thisPlayer.StopRun();
            StartWork(ChargeThrow());
        }
        return TaskResult.Running;
    }

    private IEnumerator<Wait> ChargeThrow()
    {
        var thrown = false;
        try
        {
            var charge = chargeMethod == AIChargeMethod.Power ? ChargeByPower() : ChargeByTime();
            while (charge.MoveNext()) yield return charge.Current;
            thisPlayer.Throw();
            thrown = true;
        }
        finally
        {
            if (!thrown && thisPlayer.isChargingThrow) thisPlayer.StopChargingThrow();
        }
    }

    private IEnumerator<Wait> ChargeByPower()
    {
        thisPlayer.StartChargingThrow();
        var settings = levelController.levelSetting;
        var powerShare = randomPower ? GameRandom.Range(powerMin, powerMax) : power.Value;
        var wantedSpeed = Maths.Normalize(0, 1, settings.chargeThrowMinForce, settings.chargeThrowMaxForce, powerShare);
        var (reachedSpeed, lastGain) = (0f, Clock.Time);
        while (thisPlayer.currentChargeVelocity is { } charge
            && charge.currentVelocity.Length() < wantedSpeed
            && Clock.Time - lastGain < FullChargePause)
        {
            if (charge.currentVelocity.Length() > reachedSpeed) (reachedSpeed, lastGain) = (charge.currentVelocity.Length(), Clock.Time);
            yield return Wait.EndOfFrame;
        }
    }

    private IEnumerator<Wait> ChargeByTime()
    {
        thisPlayer.ChargingThrow();
        yield return Wait.EndOfFrame;
        yield return Wait.PhysicsStep;
        thisPlayer.StartChargingLongThrow();
        var walksOn = allowChargingMovement && GameRandom.Value > movementChance;
        var secondsLeft = randomChargeTime ? GameRandom.Range(chargeTimeMin, chargeTimeMax) : chargeTime.Value;
        for (; secondsLeft > 0; secondsLeft -= Clock.Delta)
        {
            if (MustThrowNow()) yield break;
            if (walksOn && !evadingEnemy) Press(thisPlayer.forward);
            yield return Wait.EndOfFrame;
        }
    }

    /// <summary>
    /// Returns true if an opponent is nearer than forceThrowEnemyRange. Walks away from opponents between that distance and
    /// evadeEnemyRange.
    /// </summary>
    private bool MustThrowNow()
    {
        var distance = FarAway;
        if (allowEvadingEvemy && NearestOpponent(ThisX, out distance) is { } opponent)
        {
            closestEnemy.Value = opponent.Object;
            if (distance < forceThrowEnemyRange) return true;
            if (distance < evadeEnemyRange) Press(Towards(opponent.X, ThisX));
        }
        if (distance >= evadeEnemyRange) evadingEnemy.Value = false;
        return false;
    }
}
