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

    /// <summary>Triggers with alternative clips, for players on the field. Loaded from content/animations/states.json.</summary>
    public static AnimationSet[] OfPlayers => ofPlayers.Value;
}

/// <summary>
/// Alternative clip. It can be picked if at least one of its four ranges applies to the character, such as the range of speeds. A range of
/// (0, 0) never applies, except for minMaxEnemyDistance, where it always does.
/// </summary>
public sealed class AlternateAnimationRules
{
    public string name = "";
    public string clip = "";
    public Vector2 minMaxEnemyDistance;  // least and greatest distance to the nearest opponent at which the clip can be picked
    public Vector2 minMaxPlayerScale;    // least and greatest scale of the player at which the clip can be picked
    public Vector2 minMaxPlayerYPos;     // least and greatest height of the upright body at which the clip can be picked
    public Vector2 minMaxPlayerVelocity; // least and greatest speed along the field at which the clip can be picked
    public float weightedChance;         // chance of this clip, relative to those of the others
}
