using Orvane.Audio;

namespace FumbleStar;

/// <summary>Keeps the music down beside something that wants to be heard, and lets it come back when that is gone.</summary>
internal sealed class Hush : Component
{
    private const float Time = 0.25f; // real seconds

    /// <summary>How loud the music is meanwhile, from 0 to 1.</summary>
    public float Music
    {
        set
        {
            if (AudioManager.instance is { musicSource: var music }) World.Tweens.Value(this, music.Volume, value, Time, loud => music.Volume = loud).OnRealTime();
        }
    }

    protected override void OnDestroy()
    {
        if (AudioManager.instance is { } sound) sound.musicSource.Volume = 1;
    }
}
