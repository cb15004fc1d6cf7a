namespace FumbleStar;

/// <summary>Gives the computer's team a style of its own.</summary>
public sealed class ControlledBehaviourController : Component
{
    private static ControlledBehaviourController? present;

    public static ControlledBehaviourController? instance => present.OrNull();

    public PlayStyle playStyle { get; private set; }

    protected override void OnWake() => present = this;

    /// <summary>Draws a new style.</summary>
    public void SetPlayStyle()
    {
        if (LevelController.instance is not { } match) return;
        var styles = new WeightedRandomCollection<PlayStyle>();
        foreach (var style in match.levelSetting.playStyleProbabilities) styles.AddItem(style.playStyle, style.probability);
        playStyle = styles.GetRandomItem();
    }
}
