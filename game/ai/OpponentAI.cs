namespace FumbleStar;

/// <summary>How a team of the computer's lines up: each of its players follows the tree of his position.</summary>
public sealed class OpponentAI
{
    public int Id;
    public List<string> BehaviourName = [];            // positions, in the order of the places
    public List<int> PossibleDifficultySettings = [];  // levels at which a team may line up like this

    public PlayerPosition PositionAt(int place) => place < BehaviourName.Count ? Enum.Parse<PlayerPosition>(BehaviourName[place]) : PlayerPosition.Unassigned;
}
