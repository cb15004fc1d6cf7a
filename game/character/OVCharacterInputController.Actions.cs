namespace Orvane.Character;

/// <remarks>What a press means, by the <see cref="ButtonTable"/>.</remarks>
public sealed partial class OVCharacterInputController
{
    /// <summary>Real seconds after the jump button was let go in which a second press makes a flip.</summary>
    private const float FlipWindow = 0.6f;

    private readonly List<ConditionalControl> firedActionControls = [];
    private bool flipEnabled;
    private bool buttonEventAllowed = true;

    /// <summary>A button has gone down or up.</summary>
    public void ButtonEvent(ControlButton button, ButtonState buttonState)
    {
        foreach (var actions in table.buttonActions)
        {
            if (actions.button != button || !actions.enabled) continue;
            foreach (var control in actions.controls)
            {
                if (!Answers(control, buttonState)) continue;
                CheckConditions(control);
                if (buttonEventAllowed) Begin(control);
            }
        }
    }

    /// <summary>A button has been held for some time, or was let go after it.</summary>
    private void CheckButtonActions(ControlButton button, ButtonState buttonState, float holdTime)
    {
        foreach (var actions in table.buttonActions)
        {
            if (actions.button != button || !actions.enabled) continue;
            foreach (var control in actions.controls)
            {
                if (!Answers(control, buttonState) || holdTime <= control.minHoldTime) continue;
                if (control.maxHoldTime != 0 && holdTime >= control.maxHoldTime) continue;
                CheckConditions(control);
                var fired = firedActionControls.Contains(control);
                if (control.repeat || !fired) buttonEventAllowed = true;
                if (control.action == CharacterAction.ReleaseThrow && characterController.preventLongThrow) buttonEventAllowed = false;
                if (!buttonEventAllowed) continue;
                if (!fired) firedActionControls.Add(control);
                Begin(control);
            }
        }
    }

    private bool Answers(ConditionalControl control, ButtonState buttonState) =>
        control.enabled && control.buttonState == buttonState && control.allowedInStates.Contains(characterController.state);

    /// <summary>Each check overrules the one before.</summary>
    private void CheckConditions(ConditionalControl control)
    {
        if (control.checkHoldingKickable) buttonEventAllowed = characterController.IsHoldingKickable() == control.holdingKickable;
        if (control.checkHoldingThrowable) buttonEventAllowed = characterController.IsHoldingThrowable() == control.holdingThrowable;
        if (control.checkOnGround) buttonEventAllowed = characterController.onGround == control.onGround;
    }

    protected override void OnFrame()
    {
        if (LevelController.instance is null) return;
        FollowThrowButton();
        FollowJumpButton();
    }

    private void FollowThrowButton()
    {
        if (throwButton == ButtonState.Down)
        {
            throwTimer += Clock.Delta;
            CheckButtonActions(ControlButton.Throw, ButtonState.Down, throwTimer);
            if (throwTimer > QuickThrowTime && !characterController.chargingLongThrow && !characterController.preventLongThrow)
                characterController.StartChargingLongThrow();
            return;
        }
        if (checkThrow)
        {
            CheckButtonActions(ControlButton.Throw, ButtonState.Up, throwTimer);
            firedActionControls.Clear();
            checkThrow = false;
        }
        throwTimer = 0;
    }

    private void FollowJumpButton()
    {
        if (jumpButton == ButtonState.Down)
        {
            jumpTimer += Clock.Delta;
            CheckButtonActions(ControlButton.Jump, ButtonState.Down, jumpTimer);
        }
        else if (checkJump)
        {
            CheckButtonActions(ControlButton.Jump, ButtonState.Up, jumpTimer);
            jumpTimer = 0;
            firedActionControls.Clear();
            checkJump = false;
        }
    }

    /// <summary>Whoever holds the button longer than a quick throw allows means a long one.</summary>
    private float QuickThrowTime
    {
        get
        {
            foreach (var actions in table.buttonActions)
                if (actions.button == ControlButton.Throw)
                    foreach (var control in actions.controls)
                        if (control.action == CharacterAction.QuickThrow) return control.maxHoldTime;
            return 0;
        }
    }

    // --- What follows ---

    private void Begin(ConditionalControl control)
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
                StartRoutine(DelayDisableFlip());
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
