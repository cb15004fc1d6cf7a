using Orvane.Audio;

namespace FumbleStar;

/// <summary>What every scene needs to be heard as its player wants it.</summary>
public static class SceneSound
{
    private static readonly string[] InterfaceSounds = ["Press", "Toggle", "PopUp", "PopDown", "Swish"];

    private static Component? lesson;

    /// <summary>The lesson that is given now, which needs quiet for what it has to say; it says so when it wakes, and is forgotten with its scene.</summary>
    public static Component? Lesson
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
            // The master volume stays out of it: a manager would turn it up again.
            manager.MusicChannel = AddVolume(place, mixer.Music);
            manager.SFXChannel = AddVolume(place, mixer.Effects);
            manager.CommentaryChannel = AddVolume(place, mixer.Commentary);
            manager.SFXClips = [.. InterfaceSounds.Select(name => Resources.Sound(name)!)];
            manager.MusicClips = [.. Resources.Sounds("menuMusic")];
            manager.LoopMusic = true;
        });
    }

    /// <summary>Volumes come into force by their sliders, so there is one even where nobody sees it.</summary>
    private static AudioOutputChannel AddVolume(SceneObject place, MixerGroup group)
    {
        var unseen = new SceneObject(group.VolumeParameter, place.Transform, new RectTransform());
        unseen.SetActive(false);
        return place.AddComponent<AudioOutputChannel>(channel =>
        {
            (channel.OutputGroup, channel.ExposedParameter) = (group, group.VolumeParameter);
            channel.Slider = unseen.AddComponent<Slider>();
            channel.Slider.SetQuietly(1);
        });
    }
}
