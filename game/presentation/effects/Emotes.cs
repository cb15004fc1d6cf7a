namespace FumbleStar;

/// <summary>Emotes of both teams after a score: emojis that burst out of a player, and a speech bubble with the latest one.</summary>
public sealed class Emotes : Component
{
    private static readonly string[] Cheerful =
        ["Happy", "Laugh", "Cool", "StarEyes", "Love", "Party", "Champion", "ThumbsUp", "HighFive", "OnFire", "Flex", "Hello"];

    private static readonly string[] Gloomy =
        ["Angry", "Cry", "Sad", "Tongue", "Sleepy", "Shocked", "Dizzy", "Facepalm", "Smirk", "ThumbsDown", "Snail", "Chicken"];

    /// <summary>Height of the burst above the boots of the player who shows the emote.</summary>
    private const float HeadHeight = 2.4f;

    private readonly List<ParticleSystem> team1EmojiParticles = [], team2EmojiParticles = []; // particle systems, one for each emote button
    private AudioSource sound1 = null!, sound2 = null!;

    /// <summary>True if the emote buttons can be pressed.</summary>
    public bool enableEmojis = true;

    /// <summary>Cheerful emojis for the emote buttons.</summary>
    public Sprite[] positiveEmojiSprites { get; private set; } = [];
    public Sprite[] negativeEmojiSprites { get; private set; } = [];

    /// <summary>Speech bubble of the match; null without a user interface.</summary>
    public SpeechBubble? bubble { get; private set; }

    protected override void OnWake()
    {
        positiveEmojiSprites = [.. Cheerful.Select(Picture)];
        negativeEmojiSprites = [.. Gloomy.Select(Picture)];
        (sound1, sound2) = (AddVoice(), AddVoice());

        static Sprite Picture(string name) => Resources.Sprite("Emojis", name)!;
        AudioSource AddVoice() =>
            new SceneObject("Emote sound", Transform).AddComponent<AudioSource>(source => source.Group = World.Mixer.Effects);
    }

    protected override void OnStart()
    {
        bubble = World.FindComponent<SpeechBubble>(includeInactive: true);
        for (var i = 0; i < LevelController.instance?.levelSetting.emojiButtonCount; i++)
        {
            team1EmojiParticles.Add(AddBurst());
            team2EmojiParticles.Add(AddBurst());
        }
    }

    private ParticleSystem AddBurst() =>
        ParticleEffect.Load("Emoji").AddTo(new SceneObject("Emote", Transform), Ball.LooseOrder, system => system.PlayOnEnable = false);

    /// <summary>Shows an emote of a team: a burst of emojis from one of its players, and a speech bubble.</summary>
    /// <returns>False if there is no such team or button.</returns>
    public bool Fire(int teamNumber, Sprite sprite, int index)
    {
        if (LevelController.instance is not { } match) return false;
        var speaker = SpeakerOf(match, team2: teamNumber == 2);
        if (match.levelSetting.enableSpeechBubbles) bubble.OrNull()?.Say(sprite, speaker);
        var bursts = teamNumber switch { 1 => team1EmojiParticles, 2 => team2EmojiParticles, _ => [] };
        if (bursts.ElementAtOrDefault(index) is not { } burst) return false;
        PlayBurst(burst, sprite, speaker);
        PlaySound(teamNumber == 1 ? sound1 : sound2, sprite);
        return true;
    }

    /// <summary>Removes all emojis that are still flying.</summary>
    public void Clear()
    {
        foreach (var burst in GetComponentsInChildren<ParticleSystem>())
        {
            burst.Stop();
            burst.Clear();
        }
    }

    private static void PlayBurst(ParticleSystem burst, Sprite sprite, Transform? speaker)
    {
        foreach (var child in burst.Transform.Children)
            if (child.Object.GetComponent<ParticleSystem>() is { Layer.Pictures.Length: 0 } heads) heads.Pictures = [sprite];
        burst.Transform.Position = (speaker is null ? Vector3.Zero : PlaceOf(speaker)) with { Y = MatchField.GroundHeight + HeadHeight };
        burst.Play();
    }

    private void PlaySound(AudioSource source, Sprite sprite)
    {
        source.Clip = Resources.Sound(negativeEmojiSprites.Contains(sprite) ? "emojiNegative" : "emojiPositive");
        source.Play();
    }

    /// <summary>
    /// Returns the position of the speaker's boots. If it is off screen or behind the score panel, returns the nearest visible position.
    /// </summary>
    internal static Vector3 PlaceOf(Transform speaker)
    {
        var place = speaker.Position with { Y = MatchField.GroundHeight };
        if (LevelController.instance is not { scoreCameras.ActiveCamera: { } camera } match) return place;
        var (left, right) = match.GoalPanel switch
        {
            { goalPanelActive: true, Side: < 0 } => (0.5f, 0.85f), // the panel covers the left half of the screen
            { goalPanelActive: true } => (0.1f, 0.38f),
            _ => (0.1f, 0.85f),
        };
        var screenPlace = camera.WorldToScreen(place) / camera.PictureSize;
        if (screenPlace.X >= left && screenPlace.X <= right) return place;
        return camera.ScreenToWorld(new Vector2(Math.Clamp(screenPlace.X, left, right), screenPlace.Y) * camera.PictureSize);
    }

    /// <summary>
    /// Returns the visible player of the team who is nearest to the scorer. If none is visible, returns the player who is nearest to the
    /// visible part of the field.
    /// </summary>
    private static Transform? SpeakerOf(GameplayController match, bool team2)
    {
        var middle = match.playerScored?.X ?? 0;
        return match.CharactersOf(team2).Select(static character => character.anchorRigidbody.Transform)
            .MinBy(body => (MathF.Abs(PlaceOf(body).X - body.Position.X), MathF.Abs(body.Position.X - middle)));
    }
}
