namespace Orvane.Character;

/// <summary>Settings of all characters, from files in content/settings. Edited files are loaded again.</summary>
public static class CharacterTuning
{
    /// <summary>Settings of each state; see <see cref="OVCharacterStateAction"/>.</summary>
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

    /// <summary>Loads edited files again. Changed bodies take effect for characters that are spawned later.</summary>
    public static void CheckForChanges()
    {
        settings.CheckForChanges();
        states.CheckForChanges();
        buttons.CheckForChanges();
        body.CheckForChanges();
    }
}

/// <summary>Applies edited settings while the game runs, if it runs from its sources.</summary>
public sealed class TuningReloader : Component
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
            foreach (var character in LevelController.instance?.AllCharacters ?? [])
                character.SetControlGraphics(CharacterTuning.Settings.showControlGraphics);
        }
    }
}
