using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// Lowers the music until this component is destroyed, so that another sound stands out. If there are several such components, the lowest
/// volume applies.
/// </summary>
internal sealed class MusicDucking : Component
{
    private const float FadeTime = 0.25f; // real seconds in which the music changes to its new volume

    private float music = 1;

    /// <summary>Volume to which the music is lowered, from 0 to 1.</summary>
    public float Volume
    {
        set
        {
            music = value;
            FadeMusic();
        }
    }

    private float LowestVolume => World.FindComponents<MusicDucking>().Select(static ducking => ducking.music).DefaultIfEmpty(1).Min();

    protected override void OnDestroy()
    {
        music = 1;
        FadeMusic();
    }

    private void FadeMusic()
    {
        if (AudioManager.instance is { musicSource: var source })
            World.Tweens.Value(source, source.Volume, LowestVolume, FadeTime, volume => source.Volume = volume).OnRealTime();
    }
}
