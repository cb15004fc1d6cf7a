namespace FumbleStar;

/// <summary>A character's mouth. Clips of its movements call these methods by their names; each new sound cuts off the last.</summary>
public sealed class CharacterVoiceController : Component
{
    public CharacterVoice? voice;
    public float pitchMod; // small ones squeak

    private AudioSource? source;

    protected override void OnWake() => source = GetComponent<AudioSource>();

    /// <summary>Speaks for somebody else from now on.</summary>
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
        if (clips is { Count: > 0 }) PlayClip(World.ShowChance.Pick(clips));
    }

    public void PlayClip(SoundClip clip)
    {
        if (source is not { ActiveAndEnabled: true }) return;
        source.Stop();
        (source.Clip, source.Pitch) = (clip, (voice?.defaultPitch ?? 1) + pitchMod);
        source.Play();
    }
}
