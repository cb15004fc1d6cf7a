namespace Orvane.Character;

/// <summary>Which press does what, and in which states characters may do things at all. It stands in content/settings/character-buttons.json.</summary>
public sealed class ButtonTable
{
    public ButtonActions[] buttonActions = [];

    public PlayerState[] allowRunInStates = [];    // states in which somebody may begin to run
    public PlayerState[] allowJumpInStates = [];   // to jump
    public PlayerState[] allowTackleInStates = []; // to tackle
    public PlayerState[] allowThrowInStates = [];  // to throw
}

/// <summary>All that one button can do.</summary>
public sealed class ButtonActions
{
    public string name = "";                       // - for whoever reads the table
    public OVCharacterInputController.ControlButton button;
    public bool enabled = true;
    public ConditionalControl[] controls = [];     // looked through in this order
}

/// <summary>
/// One thing that a button does under certain conditions. A control should have exactly one check: each check overrules the one
/// before, and a control without any goes by what the last one that was looked at has found.
/// </summary>
public sealed class ConditionalControl
{
    public string name = "";                       // - for whoever reads the table
    public bool enabled = true;
    public ButtonState buttonState;                // Down: when pressed, and while held; Up: when let go
    public float minHoldTime;                      // only for a press that has lasted longer than this
    public float maxHoldTime;                      // and shorter than this; 0 for any length
    public float actionPreDelay;                   // seconds of the match until it happens
    public OVCharacterInputController.CharacterAction action;
    public bool repeat;                            // again in every frame while the button is held
    public PlayerState[] allowedInStates = [];     // states in which it can happen

    public bool checkHoldingThrowable, holdingThrowable; // whether something to throw must be in the hands, or must not
    public bool checkHoldingKickable, holdingKickable;   // the same for something to kick
    public bool checkOnGround, onGround;                 // whether the boots must be on the grass, or must not
}
