namespace FumbleStar;

/// <summary>How both teams stand on the field, from the last man forward.</summary>
public sealed class TeamStates : Component
{
    private static TeamStates? present;

    public static TeamStates? instance => present.OrNull();

    public List<PlayerController>? team1CurrentOrder, team2CurrentOrder;

    protected override void OnWake() => present = this;

    /// <summary>Forgets how they stood before the last kick-off.</summary>
    public void Init() => team1CurrentOrder = team2CurrentOrder = null;
}
