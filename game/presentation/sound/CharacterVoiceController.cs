namespace FumbleStar;

/// <summary>Plays the voice of a character. Animation clips call its methods by name. Each new sound stops the last one.</summary>
public sealed class CharacterVoiceController : Component
{
    public CharacterVoice? voice;
    public float pitchMod; // added to the pitch; small characters have high voices

    private AudioSource? source;

    protected override void OnWake() => source = GetComponent<AudioSource>();

    /// <summary>Uses the voice of a player from now on.</summary>
    public void TakeFrom(Player player)
    {
        voice = CharacterVoice.Of((Player.Gender)player.Voice);
        pitchMod = player.PitchMod / 100f;
    }

    public void Effort() => PlayAny(voice?.effort);
    public void Pain() => PlayAny(voice?.pain);
    public void Cheer() => PlayAny(voice?.cheer);
    public void Groan() => PlayAny(voice?.groan);

    private void PlayAny(IReadOnlyList<SoundClip>? clips)
    {
        if (clips is not null && World.PickVariant(clips) is { } clip) PlayClip(clip);
    }

    public void PlayClip(SoundClip clip)
    {
        if (source is not { ActiveAndEnabled: true }) return;
        source.Stop();
        (source.Clip, source.Pitch) = (clip, (voice?.defaultPitch ?? 1) + pitchMod);
        source.Play();
    }
}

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
