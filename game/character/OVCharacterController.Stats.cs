namespace Orvane.Character;

/// <remarks>
/// The player whom the character represents, and the effects of the player's stats. Each stat can be disabled, such as speed by useSpeed.
/// </remarks>
public partial class OVCharacterController
{
    public Player? player { get; private set; }

    /// <summary>Points that the difficulty adds to each of the player's stats; 0 in a user's team.</summary>
    public int speedModifier, strengthModifier, agilityModifier, controlModifier, staminaModifier;

    /// <summary>Seconds by which the character gets up earlier if no user steers it.</summary>
    public float standUpTimeReduction;

    private (float Mass, float Drag)? freshBody; // mass and drag at the start of a match, when the character isn't tired yet

    // Stats as fractions: 1 is a stat of 100.
    private float SpeedShare => ((player?.Speed ?? 0) + speedModifier) / 100f;
    internal float StrengthShare => ((player?.Strength ?? 0) + strengthModifier) / 100f;
    private float AgilityShare => ((player?.Agility ?? 0) + agilityModifier) / 100f;
    private float ControlShare => ((player?.BallControl ?? 0) + controlModifier) / 100f;
    private float StaminaShare => ((player?.Stamina ?? 0) + staminaModifier) / 100f;

    public void AssignPlayer(Player player)
    {
        this.player = player;
        freshBody ??= (anchorRigidbody.Mass, anchorRigidbody.Drag);
        (anchorRigidbody.Mass, anchorRigidbody.Drag) = freshBody.Value;
    }

    /// <summary>
    /// Makes the character tired: its mass and drag grow with the time that has been played. The player's stamina slows this growth.
    /// </summary>
    private void ApplyTiredness()
    {
        if (!settings.useStamina || freshBody is not var (mass, drag) || CurrentGame.instance is not { } game) return;
        var minutes = game.ElapsedMatchTime / 60;
        var massGainPerMinute = settings.defaultMassGainPerMinute - settings.maxMassGainReduction * StaminaShare;
        var dragGainPerMinute = settings.defaultDragGainPerMinute - settings.maxDragGainReduction * StaminaShare;
        anchorRigidbody.Mass = mass + massGainPerMinute * minutes;
        anchorRigidbody.Drag = drag + dragGainPerMinute * minutes;
    }

    public Vector3 GetAgilityModifiedForce(Vector3 force) => settings.useAgility
        ? new Vector3(force.X, force.Y, 0) * (1 + settings.maxActionForceIncreasePercent / 100 * AgilityShare)
        : force;

    public Vector3 GetThrowChargeRate(Vector3 rate)
    {
        if (!settings.useControl) return rate;
        var more = settings.maxThrowSpeedIncrease * ControlShare;
        return new Vector3(rate.X + more, rate.Y + more, 0);
    }

    /// <summary>
    /// Returns <paramref name="roll"/>, a random number from 0 to 1, raised by the player's ball control. A low result is a fumble.
    /// </summary>
    public float GetFumbleChance(float roll) => settings.useCatching ? roll + settings.maxFumbleChanceIncrease * ControlShare : roll;

    public float GetStandUpTime(float time) => settings.useStrength ? time - settings.maxStandupTimeReduction * StrengthShare : time;
    public float GetMaxVelocity(float velocity) => settings.useSpeed ? velocity + settings.maxVelocityIncrease * SpeedShare : velocity;

    /// <summary>
    /// Returns the character's top speed. Unless a derived class changes it, this is the top speed of the character's state.
    /// </summary>
    protected internal virtual float TopSpeed(float stateTopSpeed) => stateTopSpeed;
}
