namespace FumbleStar;

/// <summary>How loudspeakers call a team.</summary>
public static class TeamCalls
{
    /// <param name="list">The recordings to choose from: one for each way to say it.</param>
    /// <returns>Null where nobody has recorded the name, as its owner has thought of it.</returns>
    public static SoundClip? GetCall(this Team team, string list)
    {
        var name = $"_{team.FirstName}-{team.SecondName}".Replace(' ', '-');
        return Resources.Sounds(list).FirstOrDefault(clip => clip.Name.EndsWith(name, StringComparison.OrdinalIgnoreCase));
    }
}
