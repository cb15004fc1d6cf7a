namespace Orvane.Character;

/// <summary>How characters are tuned: files in content/settings, shared by all of them and read again when they were edited.</summary>
public static class CharacterTuning
{
    /// <summary>What each state does; see <see cref="OVCharacterStateAction"/>.</summary>
    public sealed class StateTable
    {
        public OVCharacterStateAction[] states = [];
    }

    private static readonly SettingsFile<OVCharacterSettings> settings = new("character");
    private static readonly SettingsFile<StateTable> states = new("character-states");
    private static readonly SettingsFile<ButtonTable> buttons = new("character-buttons");
    private static readonly SettingsFile<CharacterBody> body = new("character-body");

    public static OVCharacterSettings Settings => settings.Value;
    public static StateTable States => states.Value;
    public static ButtonTable Buttons => buttons.Value;
    public static CharacterBody Body => body.Value;

    /// <summary>Takes over what was edited since. Bodies change with the next character that is spawned.</summary>
    public static void CheckForChanges()
    {
        settings.CheckForChanges();
        states.CheckForChanges();
        buttons.CheckForChanges();
        body.CheckForChanges();
    }
}

/// <summary>Lets characters change while somebody tunes them. Only where the game runs from its sources.</summary>
public sealed class TuningWatch : Component
{
    private const float Interval = 0.5f;

    private static readonly bool fromSources = Directory.Exists(Path.Combine(Resources.Root, "pipeline"));

    protected override void OnStart()
    {
        if (fromSources) StartRoutine(Watch());
    }

    private static IEnumerator<Wait> Watch()
    {
        while (true)
        {
            yield return Wait.RealSeconds(Interval);
            CharacterTuning.CheckForChanges();
            foreach (var character in LevelController.instance?.Everybody ?? []) character.SetControlGraphics(CharacterTuning.Settings.showControlGraphics);
        }
    }
}
