namespace FumbleStar;

/// <summary>
/// Line-up of a computer team: the <see cref="PlayerPosition"/> of each player, such as full back. The position determines which behaviour
/// tree the player uses.
/// </summary>
public sealed class OpponentAI
{
    public int Id;
    public List<string> BehaviourName = [];            // names of the players' PlayerPositions, by index in the team
    public List<int> PossibleDifficultySettings = [];  // difficulty levels that may use this line-up

    public PlayerPosition PositionAt(int place) =>
        place < BehaviourName.Count ? Enum.Parse<PlayerPosition>(BehaviourName[place]) : PlayerPosition.Unassigned;
}
