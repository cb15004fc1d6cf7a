namespace FumbleStar;

/// <summary>Lowers the volume of a group of sounds during speech, so that the words can be understood.</summary>
internal sealed class SpeechDucking : Component
{
    /// <summary>
    /// Decibels by which the sounds are quieter during speech, and how fast their volume falls and rises, per real second.
    /// </summary>
    private const float Ducking = 6, DuckingPerSecond = 40, RecoveryPerSecond = 10;

    private MixerGroup group = null!;

    /// <summary>Adds a group for effects that are quieter during speech. It exists as long as its owner.</summary>
    public static MixerGroup AddGroup(SceneObject owner, string name) =>
        owner.AddComponent<SpeechDucking>(ducking => ducking.group = new MixerGroup(name, owner.World.Mixer.Effects)).group;

    protected override void OnFrame() =>
        group.Volume = Math.Clamp(
            World.Mixer.IsAudible(World.Mixer.Commentary) ? -Ducking : 0,
            group.Volume - DuckingPerSecond * Clock.RealDelta, group.Volume + RecoveryPerSecond * Clock.RealDelta);
}
