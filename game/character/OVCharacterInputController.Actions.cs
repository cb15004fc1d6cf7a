namespace Orvane.Character;

/// <remarks>Turns button presses into actions, as the <see cref="ButtonTable"/> says.</remarks>
public sealed partial class OVCharacterInputController
{
    /// <summary>Real seconds after the release of the jump button in which a second press makes a flip.</summary>
    private const float FlipWindow = 0.6f;

    /// <summary>
    /// Seconds that a press counts for at least in each frame. Time stands still for a moment after a hit, and actions need a hold time
    /// above 0.
    /// </summary>
    private const float LeastHoldTime = 1e-6f;

    private readonly List<ConditionalControl> firedActionControls = [];
    private bool flipEnabled;
    private Routine? flipWindow;
    private bool buttonEventAllowed = true;

    /// <summary>Starts a button's actions at the moment when the button is pressed or released, without a check of hold times.</summary>
    public void ButtonEvent(ControlButton button, ButtonState buttonState)
    {
        foreach (var control in ControlsOf(button, buttonState))
        {
            CheckConditions(control);
            if (buttonEventAllowed) StartControl(control);
        }
    }

    /// <summary>
    /// Starts the actions that suit the time for which a button has been held. Called while it is held, and once after its release.
    /// </summary>
    private void CheckButtonActions(ControlButton button, ButtonState buttonState, float holdTime)
    {
        foreach (var control in ControlsOf(button, buttonState))
        {
            if (holdTime <= control.minHoldTime || control.maxHoldTime != 0 && holdTime >= control.maxHoldTime) continue;
            CheckConditions(control);
            var fired = firedActionControls.Contains(control);
            if (control.repeat || !fired) buttonEventAllowed = true;
            if (control.action == CharacterAction.ReleaseThrow && characterController.preventLongThrow) buttonEventAllowed = false;
            if (!buttonEventAllowed) continue;
            if (!fired) firedActionControls.Add(control);
            StartControl(control);
        }
    }

    /// <summary>
    /// Returns the actions of a button that the character's state allows. The state is checked just before each action, as the previous one
    /// may have changed it.
    /// </summary>
    private IEnumerable<ConditionalControl> ControlsOf(ControlButton button, ButtonState buttonState) =>
        from actions in table.buttonActions
        where actions.button == button && actions.enabled
        from control in actions.controls
        where control.enabled && control.buttonState == buttonState && control.allowedInStates.Contains(characterController.state)
        select control;

    /// <summary>
    /// Sets buttonEventAllowed to true if the control's condition holds, otherwise to false. If the control has several conditions, only
    /// the last one counts. If it has none, the value stays.
    /// </summary>
    private void CheckConditions(ConditionalControl control)
    {
        if (control.checkHoldingKickable) buttonEventAllowed = characterController.IsHoldingKickable() == control.holdingKickable;
        if (control.checkHoldingThrowable) buttonEventAllowed = characterController.IsHoldingThrowable() == control.holdingThrowable;
        if (control.checkOnGround) buttonEventAllowed = characterController.onGround == control.onGround;
    }

    protected override void OnFrame()
    {
        if (LevelController.instance is null) return;
        UpdateButton(ControlButton.Throw, throwButton, ref throwTimer, ref checkThrow);
        if (throwButton == ButtonState.Down && throwTimer > QuickThrowTime
            && !characterController.chargingLongThrow && !characterController.preventLongThrow)
        {
            characterController.StartChargingLongThrow();
        }
        UpdateButton(ControlButton.Jump, jumpButton, ref jumpTimer, ref checkJump);
    }

    /// <param name="holdTime">Seconds for which the button has been held; 0 again after its release.</param>
    /// <param name="isReleased">True while a release of the button still has to be handled.</param>
    private void UpdateButton(ControlButton button, ButtonState state, ref float holdTime, ref bool isReleased)
    {
        if (state == ButtonState.Down)
        {
            holdTime += MathF.Max(Clock.Delta, LeastHoldTime);
            CheckButtonActions(button, ButtonState.Down, holdTime);
            return;
        }
        if (isReleased)
        {
            CheckButtonActions(button, ButtonState.Up, holdTime);
            firedActionControls.Clear();
            isReleased = false;
        }
        holdTime = 0;
    }

    /// <summary>
    /// Greatest number of seconds for which the throw button is held for a quick throw. Holding it longer starts a long throw.
    /// </summary>
    private float QuickThrowTime =>
        (from actions in table.buttonActions
         where actions.button == ControlButton.Throw
         from control in actions.controls
         where control.action == CharacterAction.QuickThrow
         select control.maxHoldTime).FirstOrDefault();

    // --- Actions ---

    private void StartControl(ConditionalControl control)
    {
        if (control.actionPreDelay > 0) StartRoutine(DelayStartAction(control.actionPreDelay, control.action));
        else StartAction(control.action);
    }

    private IEnumerator<Wait> DelayStartAction(float delay, CharacterAction action) => Wait.Seconds(delay).Then(() => StartAction(action));

    private void StartAction(CharacterAction action)
    {
        switch (action)
        {
            case CharacterAction.Jump: characterController.Jump(); break;
            case CharacterAction.EnableFlip:
                flipEnabled = true;
                RestartRoutine(ref flipWindow, DelayDisableFlip());
                break;
            case CharacterAction.Flip when flipEnabled:
                flipEnabled = false;
                characterController.Flip();
                break;
            case CharacterAction.Tackle when UserCanTackle(): characterController.Tackle(); break;
            case CharacterAction.GrappleTackle: characterController.GrappleTackle(); break;
            case CharacterAction.QuickThrow when characterController.preventQuickThrow: characterController.CancelThrow(); break;
            case CharacterAction.QuickThrow: characterController.QuickThrow(); break;
            case CharacterAction.StartChargingThrow: characterController.StartChargingThrow(); break;
            case CharacterAction.ReleaseThrow: characterController.Throw(); break;
            case CharacterAction.Punt: characterController.ChargingKick(); break;
        }
    }

    private IEnumerator<Wait> DelayDisableFlip() => Wait.RealSeconds(FlipWindow).Then(() => flipEnabled = false);
}
