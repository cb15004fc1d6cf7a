using Orvane.Audio;

namespace FumbleStar;

/// <summary>Adds the volume settings and the audio manager that each scene needs.</summary>
public static class SceneSound
{
    private static readonly string[] InterfaceSounds = ["Press", "Toggle", "PopUp", "PopDown", "Swish"];

    private static Component? lesson;

    /// <summary>
    /// The lesson that is running, or null. Music and players' names are silent meanwhile. Set by the lesson itself; null again after its
    /// scene.
    /// </summary>
    public static Component? ActiveLesson
    {
        get => lesson.OrNull();
        set => lesson = value;
    }

    public static AudioManager Build()
    {
        var place = new SceneObject("Sound");
        var mixer = place.World.Mixer;
        AddVolume(place, mixer.Master);
        return place.AddComponent<AudioManager>(manager =>
        {
            // Without the master volume, because the manager would turn it up again.
            manager.MusicChannel = AddVolume(place, mixer.Music);
            manager.SFXChannel = AddVolume(place, mixer.Effects);
            manager.CommentaryChannel = AddVolume(place, mixer.Commentary);
            manager.SFXClips = [.. InterfaceSounds.Select(name => Resources.Sound(name)!)];
            manager.MusicClips = [.. Resources.Sounds("menuMusic")];
            manager.LoopMusic = true;
        });
    }

    /// <summary>Adds a volume with a hidden slider, because only a slider applies the user's setting.</summary>
    private static AudioOutputChannel AddVolume(SceneObject place, MixerGroup group)
    {
        var hiddenSlider = new SceneObject(group.VolumeParameter, place.Transform, new RectTransform());
        hiddenSlider.SetActive(false);
        return place.AddComponent<AudioOutputChannel>(channel =>
        {
            (channel.OutputGroup, channel.ExposedParameter) = (group, group.VolumeParameter);
            channel.Slider = hiddenSlider.AddComponent<Slider>();
            channel.Slider.SetWithoutNotify(1);
        });
    }
}
