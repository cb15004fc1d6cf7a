namespace FumbleStar;

/// <summary>Other clips for a trigger, from which one is drawn whenever it is fired.</summary>
public sealed class AnimationSet
{
    public string name = ""; // the trigger, and the state whose clip is replaced
    public AlternateAnimationRules[] alternateAnimations = [];

    private sealed class States
    {
        public AnimationSet[] sets = [];
    }

    private static readonly Lazy<AnimationSet[]> ofPlayers = new(() => JsonRecords.Read<States>(Resources.Text("animations/states")!).sets);

    /// <summary>Those that stand beside the players' states in content/animations.</summary>
    public static AnimationSet[] OfPlayers => ofPlayers.Value;
}

/// <summary>
/// When a clip may be drawn: as soon as one of its ranges holds, both ends included; (0, 0) stands for no range. A clip without a
/// range for the distance always may.
/// </summary>
public sealed class AlternateAnimationRules
{
    public string name = "";
    public string clip = "";
    public Vector2 minMaxEnemyDistance;  // along the field, to the nearest opponent
    public Vector2 minMaxPlayerScale;    // the player's size
    public Vector2 minMaxPlayerYPos;     // height of the anchor
    public Vector2 minMaxPlayerVelocity; // speed along the field
    public float weightedChance;         // how often it is drawn, compared with the others
}
