namespace FumbleStar;

/// <summary>Alternative clips for an animation trigger. Whenever the trigger is fired, one of them is picked at random.</summary>
public sealed class AnimationSet
{
    public string name = ""; // name of the trigger, and of the state whose clip is replaced
    public AlternateAnimationRules[] alternateAnimations = [];

    private sealed class States
    {
        public AnimationSet[] sets = [];
    }

    private static readonly Lazy<AnimationSet[]> ofPlayers = new(() => JsonRecords.Read<States>(Resources.Text("animations/states")!).sets);

    /// <summary>Alternative clips for the animation of players on the field, loaded from content/animations/states.json.</summary>
    public static AnimationSet[] OfPlayers => ofPlayers.Value;
}

/// <summary>
/// Clip that can be picked if one of four values is within its range. (0, 0) stands for no range. A clip without a range for the distance
/// can always be picked.
/// </summary>
public sealed class AlternateAnimationRules
{
    public string name = "";
    public string clip = "";
    public Vector2 minMaxEnemyDistance;  // limits of the distance to the nearest opponent along the field
    public Vector2 minMaxPlayerScale;    // limits of the player's size
    public Vector2 minMaxPlayerYPos;     // limits of the height of the character's upright body
    public Vector2 minMaxPlayerVelocity; // limits of the speed along the field
    public float weightedChance;         // chance of this clip, relative to those of the others
}
