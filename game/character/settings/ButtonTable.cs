namespace Orvane.Character;

/// <summary>
/// Actions of the buttons, and the states in which characters may act. Loaded from content/settings/character-buttons.json.
/// </summary>
public sealed class ButtonTable
{
    public ButtonActions[] buttonActions = [];

    public PlayerState[] allowRunInStates = [];    // states in which a character may start to run
    public PlayerState[] allowJumpInStates = [];   // states in which a character may jump
    public PlayerState[] allowTackleInStates = []; // states in which a character may tackle
    public PlayerState[] allowThrowInStates = [];  // states in which a character may throw
}

/// <summary>All actions of one button.</summary>
public sealed class ButtonActions
{
    public string name = "";                       // only for readers of the settings file
    public OVCharacterInputController.ControlButton button;
    public bool enabled = true;
    public ConditionalControl[] controls = [];     // actions of the button under certain conditions, checked in this order
}

/// <summary>
/// Action of a button under certain conditions. At most one of the three conditions below should be used, as only the last one counts.
/// </summary>
public sealed class ConditionalControl
{
    public string name = "";                       // only for readers of the settings file
    public bool enabled = true;
    public ButtonState buttonState;                // Down: acts when pressed and while held; Up: acts when released
    public float minHoldTime;                      // seconds that the button must have been held
    public float maxHoldTime;                      // seconds for which the button may have been held at most; 0 for no limit
    public float actionPreDelay;                   // seconds of match time until the action starts
    public OVCharacterInputController.CharacterAction action;
    public bool repeat;                            // repeat the action in every frame while the button is held
    public PlayerState[] allowedInStates = [];     // states of the character in which the action is possible

    // Conditions have two fields each: the first turns the condition on, the second is the required value.
    public bool checkHoldingThrowable, holdingThrowable; // whether the character must hold something that it can throw
    public bool checkHoldingKickable, holdingKickable;   // whether the character must hold something that it can kick
    public bool checkOnGround, onGround;                 // whether the character must stand on the ground
}
