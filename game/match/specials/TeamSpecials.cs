namespace FumbleStar;

/// <summary>What a special does while it is active.</summary>
public interface ISpecialEffect
{
    /// <summary>Its time is over.</summary>
    void End();

    /// <summary>Play has ended before.</summary>
    void Cancel();
}

/// <summary>What one team can do in this match. Each special loads, is ready, and once it has been fired drains until its time is over.</summary>
public sealed class TeamSpecials
{
    public UserSpecial[] Specials { get; private set; } = [];

    private float[] loaded = []; // seconds
    private bool[] spent = [];
    private float rechargeTime;
    private bool singleUse;
    private int? active; // its slot
    private float timeRemaining;
    private ISpecialEffect? effect;

    public UserSpecial? Active => active is { } slot ? Specials[slot] : null;

    /// <summary>Share of its time that the active one has left.</summary>
    public float TimeLeft => Active is { } special ? timeRemaining / special.Duration : 0;

    /// <param name="rechargeTime">Seconds.</param>
    /// <param name="singleUse">Each once a match.</param>
    public void Equip(UserSpecial[] specials, float rechargeTime, bool singleUse)
    {
        (Specials, this.rechargeTime, this.singleUse) = (specials, rechargeTime, singleUse);
        (loaded, spent) = (new float[specials.Length], new bool[specials.Length]);
    }

    /// <summary>A special that can be fired now.</summary>
    public UserSpecial? Ready(int slot) =>
        active is null && slot < Specials.Length && !spent[slot] && loaded[slot] >= rechargeTime ? Specials[slot] : null;

    public void Begin(int slot, ISpecialEffect? effect)
    {
        (active, timeRemaining, this.effect) = (slot, Specials[slot].Duration, effect);
        (loaded[slot], spent[slot]) = (0, singleUse);
    }

    public void Step(float seconds)
    {
        for (var i = 0; i < loaded.Length; i++)
            if (i != active) loaded[i] += seconds;
        if (active is null || (timeRemaining -= seconds) > 0) return;
        active = null;
        effect?.End();
        effect = null;
    }

    public void Cancel()
    {
        active = null;
        effect?.Cancel();
        effect = null;
    }

    // --- What a button shows ---

    public bool IsSpent(int slot) => spent[slot] && slot != active;

    public (SpecialButtonController.SpecialButtonState State, float Progress) Progress(int slot)
    {
        if (slot == active) return (SpecialButtonController.SpecialButtonState.Draining, TimeLeft);
        return loaded[slot] < rechargeTime
            ? (SpecialButtonController.SpecialButtonState.Loading, loaded[slot] / rechargeTime)
            : (SpecialButtonController.SpecialButtonState.Ready, 1);
    }
}
