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
}
