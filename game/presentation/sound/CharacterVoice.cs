namespace FumbleStar;

/// <summary>Recorded sounds of a character's voice.</summary>
public sealed record CharacterVoice
{
    public Player.Gender gender = Player.Gender.Male;
    public float defaultPitch = 1;
    public IReadOnlyList<SoundClip> effort = [], pain = [], cheer = [], groan = [];

    /// <summary>Returns the voice for a gender. Its recordings have names such as "Female.effort".</summary>
    public static CharacterVoice Of(Player.Gender gender) => gender == Player.Gender.Female ? FemaleVoice : MaleVoice;

    private static readonly CharacterVoice MaleVoice = Load(Player.Gender.Male), FemaleVoice = Load(Player.Gender.Female);

    private static CharacterVoice Load(Player.Gender gender) => new()
    {
        gender = gender,
        effort = Resources.Sounds($"{gender}.effort"),
        pain = Resources.Sounds($"{gender}.pain"),
        cheer = Resources.Sounds($"{gender}.cheer"),
        groan = Resources.Sounds($"{gender}.groan"),
    };
}
