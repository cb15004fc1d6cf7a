namespace FumbleStar;

/// <summary>Finds recordings of team names for the stadium's loudspeakers.</summary>
public static class TeamNameRecordings
{
    /// <param name="list">Name of a list of recordings. There is one list for each way to say a name.</param>
    /// <returns>Null if the name isn't recorded, such as one that a user has made up.</returns>
    public static SoundClip? GetNameRecording(this Team team, string list)
    {
        var name = $"_{team.FirstName}-{team.SecondName}".Replace(' ', '-');
        return Resources.Sounds(list).FirstOrDefault(clip => clip.Name.EndsWith(name, StringComparison.OrdinalIgnoreCase));
    }
}
