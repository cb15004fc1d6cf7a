namespace FumbleStar;

public enum CrowdReaction { None = 0, Cheers = 1 }

/// <summary>The people in the stands.</summary>
public sealed class CrowdController : Component
{
    private static CrowdController? present;

    public static CrowdController? instance => present.OrNull();

    private const int Full = 100;

    /// <summary>How full the stands are, 0 to 100.</summary>
    public int crowdFill { get; private set; }

    public CrowdReaction reaction { get; private set; }

    private AudioSource source = null!;

    protected override void OnWake()
    {
        present = this;
        source = Object.AddComponent<AudioSource>();
        ResetCrowdFill();
    }

    public void React(CrowdReaction reaction)
    {
        this.reaction = reaction;
        if (reaction == CrowdReaction.Cheers) source.PlayOneShot(World.ShowChance.Pick(Resources.Sounds("cheers")));
    }

    /// <summary>Everybody finds a seat.</summary>
    public void AssignCrowdBlocks() => ResetCrowdFill();

    public void ResetCrowdFill()
    {
        if (LevelController.instance is not { } match) return;
        crowdFill = match.GameType == GameType.Knockout ? match.levelSetting.knockoutStartingCrowdFill : match.levelSetting.crowdFillPercentage;
    }

    /// <summary>A won knockout game brings more people to the next.</summary>
    public void ArcadeAdvance()
    {
        if (LevelController.instance is { } match) crowdFill = Math.Min(Full, crowdFill + match.levelSetting.knockoutAdvanceFill);
    }
}
