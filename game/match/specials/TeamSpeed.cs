namespace FumbleStar;

/// <summary>Effect of the special move with golden boots: the whole team runs faster.</summary>
internal sealed class TeamSpeed : ISpecialEffect
{
    private static readonly Material gold = new(SpriteEffect.Golden);

    private readonly PlayerController[] runners;
    private readonly float gain;

    /// <param name="gain">Added speed as a share of the normal speed.</param>
    public TeamSpeed(IEnumerable<PlayerController> team, float gain)
    {
        (runners, this.gain) = ([.. team], gain);
        Apply(gold, gain);
    }

    public void End() => Apply(null, -gain);
    public void Cancel() => End();

    private void Apply(Material? material, float change)
    {
        foreach (var runner in runners)
        {
            if (runner.Destroyed) continue;
            runner.speedMultiplier += change;
            runner.GetComponent<PlayerCharacterSpriteController>()?.SetBootsMaterial(material);
        }
    }
}
