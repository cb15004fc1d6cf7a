namespace FumbleStar;

/// <summary>Line-up of a computer team. Each player's position selects his behaviour tree.</summary>
public sealed class OpponentAI
{
    public int Id;
    public List<string> BehaviourName = [];            // position of each player, by his index in the team
    public List<int> PossibleDifficultySettings = [];  // difficulty levels that may use this line-up

    public PlayerPosition PositionAt(int place) => place < BehaviourName.Count ? Enum.Parse<PlayerPosition>(BehaviourName[place]) : PlayerPosition.Unassigned;
}
