namespace FumbleStar;

/// <summary>The effect of an active special move.</summary>
public interface ISpecialEffect
{
    /// <summary>Ends the effect when the move's time is over.</summary>
    void End();

    /// <summary>Ends the effect early, because play has ended.</summary>
    void Cancel();
}

/// <summary>
/// The special moves of one team in a match. Each move has to recharge before it is ready. Once started, it is active for its duration.
/// </summary>
public sealed class TeamSpecials
{
    public UserSpecial[] Specials { get; private set; } = [];

    private float[] loadedTimes = []; // seconds for which each special move has recharged, by slot
    private bool[] usedUp = [];
    private float rechargeTime;
    private bool singleUse;
    private int? activeSlot; // null while no special move is active
    private float timeRemaining;
    private ISpecialEffect? effect;

    public UserSpecial? Active => activeSlot is { } slot ? Specials[slot] : null;

    /// <summary>Remaining share of the active move's time, from 1 to 0; 0 if no move is active.</summary>
    public float TimeLeft => Active is { } special ? timeRemaining / special.Duration : 0;

    /// <param name="rechargeTime">Seconds until a special move is ready.</param>
    /// <param name="singleUse">True if each move can be used only once per match.</param>
    public void Equip(UserSpecial[] specials, float rechargeTime, bool singleUse)
    {
        (Specials, this.rechargeTime, this.singleUse) = (specials, rechargeTime, singleUse);
        (loadedTimes, usedUp) = (new float[specials.Length], new bool[specials.Length]);
    }

    /// <summary>Returns the special move in a slot if it can be used now, or else null.</summary>
    public UserSpecial? GetIfReady(int slot) =>
        activeSlot is null && slot < Specials.Length && !usedUp[slot] && loadedTimes[slot] >= rechargeTime ? Specials[slot] : null;

    public void Begin(int slot, ISpecialEffect? effect)
    {
        (activeSlot, timeRemaining, this.effect) = (slot, Specials[slot].Duration, effect);
        (loadedTimes[slot], usedUp[slot]) = (0, singleUse);
    }

    public void Step(float seconds)
    {
        for (var i = 0; i < loadedTimes.Length; i++)
            if (i != activeSlot) loadedTimes[i] += seconds;
        if (activeSlot is null || (timeRemaining -= seconds) > 0) return;
        activeSlot = null;
        effect?.End();
        effect = null;
    }

    public void Cancel()
    {
        activeSlot = null;
        effect?.Cancel();
        effect = null;
    }

    // --- State for the on-screen buttons ---

    public bool IsSpent(int slot) => usedUp[slot] && slot != activeSlot;

    public (SpecialButtonController.SpecialButtonState State, float Progress) Progress(int slot)
    {
        if (slot == activeSlot) return (SpecialButtonController.SpecialButtonState.Draining, TimeLeft);
        return loadedTimes[slot] < rechargeTime
            ? (SpecialButtonController.SpecialButtonState.Loading, loadedTimes[slot] / rechargeTime)
            : (SpecialButtonController.SpecialButtonState.Ready, 1);
    }
}
