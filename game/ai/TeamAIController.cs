namespace FumbleStar;

/// <summary>What the computer's characters of one team share: who they are, and how often they may do what.</summary>
public sealed class TeamAIController : Component
{
    public bool team2;
    public List<PlayerController> players = [];
    public float minTimeBetweenTackles;             // seconds between two tackles of the team
    public Vector2 minTimeBetweenEvadeJumps;        // shortest and longest seconds between two jumps out of the way
    public float timeBetweenChasingPlayerChanges;   // seconds between two choices of who goes for the ball
    public float enemyDistToEndZoneToSwitchMarking; // an opponent this near the end zone is marked first
}
