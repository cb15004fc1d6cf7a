namespace Orvane.Character;

/// <summary>Fires the triggers of a character's animation. If a trigger has several clips, one is picked at random.</summary>
public class OVCharacterAnimatorController : Component
{
    public OVCharacterController characterController = null!;
    public Animator animator = null!;
    public AnimationSet[] animationSets = AnimationSet.OfPlayers;

    public void SetTrigger(string trigger)
    {
        CheckConditionalAlternateAnimations(trigger);
        animator.SetTrigger(trigger);
    }

    /// <summary>
    /// Picks a random clip for the trigger, among those whose conditions hold. If no condition holds, the original clip is played.
    /// </summary>
    public void CheckConditionalAlternateAnimations(string name)
    {
        if (Array.Find(animationSets, set => set.name == name) is not { } found) return;
        var clips = new WeightedRandomCollection<string>(World.GameRandom);
        foreach (var rule in found.alternateAnimations)
            if (Qualifies(rule)) clips.AddItem(rule.clip, rule.weightedChance);
        OverrideAnimationClip(name, clips.GetRandomItem() is { } clip ? AnimationClips.Find(clip) : null);
    }

    public void OverrideAnimationClip(string name, AnimationClip? clip) => animator.OverrideClip(name, clip);

    private bool Qualifies(AlternateAnimationRules rule)
    {
        var body = characterController.anchorRigidbody;
        return IsInRange(characterController.player?.Scale is > 0 and var scale ? scale : 1, rule.minMaxPlayerScale)
            || IsInRange(MathF.Abs(body.Velocity.X), rule.minMaxPlayerVelocity)
            || IsInRange(body.Position.Y, rule.minMaxPlayerYPos)
            || rule.minMaxEnemyDistance == Vector2.Zero
            || IsInRange(EnemyDistance, rule.minMaxEnemyDistance);
    }

    private static bool IsInRange(float value, Vector2 range) => range != Vector2.Zero && range.X <= value && value <= range.Y;

    private float EnemyDistance => LevelController.instance is { } match
        ? match.FindClosestPlayerDistance(characterController.X, team2: characterController.isPlayer1)
        : float.PositiveInfinity;
}
