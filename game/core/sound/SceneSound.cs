using Orvane.Audio;

namespace FumbleStar;

/// <summary>Adds the volume settings and the audio manager to a scene.</summary>
public static class SceneSound
{
    private static readonly string[] InterfaceSounds = ["Press", "Toggle", "PopUp", "PopDown", "Swish"];

    private static Component? lesson;

    /// <summary>Tutorial lesson that is running; null for none. During a lesson, music and players' names are silent.</summary>
    public static Component? ActiveLesson
    {
        get => lesson.OrNull();
        set => lesson = value;
    }

    public static AudioManager Build()
    {
        var owner = new SceneObject("Sound");
        var mixer = owner.World.Mixer;
        AddVolume(owner, mixer.Master);
        return owner.AddComponent<AudioManager>(manager =>
        {
            // Doesn't set MasterChannel, because the manager would reset the master volume to the maximum.
            manager.MusicChannel = AddVolume(owner, mixer.Music);
            manager.SFXChannel = AddVolume(owner, mixer.Effects);
            manager.CommentaryChannel = AddVolume(owner, mixer.Commentary);
            manager.SFXClips = [.. InterfaceSounds.Select(name => Resources.Sound(name)!)];
            manager.MusicClips = [.. Resources.Sounds("menuMusic")];
            manager.LoopMusic = true;
        });
    }

    /// <summary>Adds a volume with a hidden slider, because only a slider applies the user's setting.</summary>
    private static AudioOutputChannel AddVolume(SceneObject owner, MixerGroup group)
    {
        var hiddenSlider = new SceneObject(group.VolumeParameter, owner.Transform, new RectTransform());
        hiddenSlider.SetActive(false);
        return owner.AddComponent<AudioOutputChannel>(channel =>
        {
            (channel.OutputGroup, channel.ExposedParameter) = (group, group.VolumeParameter);
            channel.Slider = hiddenSlider.AddComponent<Slider>();
            channel.Slider.SetWithoutNotify(1);
        });
    }
}
