namespace FumbleStar;

/// <summary>Animates a character in a match, including its dance after a score.</summary>
public sealed class PlayerAnimatorController : OVCharacterAnimatorController
{
    private const string DefaultCelebration = "Groove";

    private string celebrationClip = DefaultCelebration;

    /// <summary>Plays a celebration clip: a random one, a weighted random one or the player's own, as the level settings say.</summary>
    public void Celebrate()
    {
        var settings = LevelTuning.Current;
        celebrationClip = settings.celebrationClipMethod switch
        {
            LevelSettings.CelebrationClipMethod.GlobalRandom => GetRandomCelebration(settings),
            LevelSettings.CelebrationClipMethod.WeightedRandom =>
                LevelController.instance?.GetWeightedRandomCelebration() ?? DefaultCelebration,
            LevelSettings.CelebrationClipMethod.PlayerSpecific => characterController.player?.Celebration ?? "",
            _ => celebrationClip,
        };
        OverrideAnimationClip("Celebrating", Find(celebrationClip) ?? Find(DefaultCelebration));
        animator.SetTrigger("Celebrating");
    }

    private static AnimationClip? Find(string celebration) => AnimationClips.Find("Celebration/" + celebration);

    private string GetRandomCelebration(LevelSettings settings) =>
        settings.globalCelebrationClips is { Length: > 0 } clips ? World.GameRandom.Pick(clips) : DefaultCelebration;
}
