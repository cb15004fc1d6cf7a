namespace FumbleStar;

/// <summary>
/// The way of every press into the match: it hears the named actions of keys, controllers and on-screen buttons and tells
/// them to whoever plays. One button throws while the own team has the ball, and tackles while it has not.
/// </summary>
public sealed class UIPlayerController : Component
{
    /// <summary>Which buttons of one user are down.</summary>
    public sealed class ButtonsSet
    {
        public bool LeftButton, RightButton, JumpButton, ThrowButton, DiveButton, TackleButton, KickButton;
    }

    private static UIPlayerController? hub;

    public static UIPlayerController? instance => hub.OrNull();

    public static event Action<ButtonState>? OnAnyButton;
    public static event Action<Direction, ButtonState>? OnButtonChangeDirection;
    public static event Action<ButtonState>? OnButtonJump, OnButtonTackle, OnButtonThrow, OnButtonPunt;

    public readonly ButtonsSet player1ButtonSet = new(), player2ButtonSet = new();

    private bool showingThrow;
    private float tackleTimer;

    protected override void OnWake() => hub = this;

    protected override void OnFrame()
    {
        if (LevelController.instance is not { } match) return;
        tackleTimer -= Clock.Delta;
        ChooseActionButton(match);

        var player = World.Input.Players[0];
        if (Edge(player["Left"]) is { } left) LeftChanged(left);
        if (Edge(player["Right"]) is { } right) RightChanged(right);
        if (Edge(player["Jump"]) is { } jump) JumpChanged(jump);
        if (showingThrow) TellThrow(player["Throw"]);
        else TellTackle(player["Tackle"], match.levelSetting);
    }

    /// <summary>The action button follows the ball. A throw that is being charged ends when the ball is lost.</summary>
    private void ChooseActionButton(LevelController match)
    {
        var hasBall = match.ball.OrNull()?.Owner is { } owner && owner.inputController.isPlayer1;
        if (hasBall == showingThrow) return;
        if (showingThrow) ThrowChanged(ButtonState.Up);
        showingThrow = hasBall;
    }

    private static ButtonState? Edge(InputAction action) =>
        action.Pressed ? ButtonState.Down : action.Released ? ButtonState.Up : null;

    /// <summary>A double press kicks.</summary>
    private void TellThrow(InputAction action)
    {
        if (action.DoublePressed) PuntChanged(ButtonState.Down);
        else if (action.DoubleReleased) PuntChanged(ButtonState.Up);
        else if (Edge(action) is { } change) ThrowChanged(change);
    }

    private void TellTackle(InputAction action, LevelSettings settings)
    {
        if (action.Pressed && tackleTimer <= 0)
        {
            tackleTimer = settings.tackleRepeatDelay;
            TackleChanged(ButtonState.Down);
        }
        if (action.Released) TackleChanged(ButtonState.Up);
    }

    private void LeftChanged(ButtonState state)
    {
        OnAnyButton?.Invoke(state);
        OnButtonChangeDirection?.Invoke(Direction.Left, state);
        player1ButtonSet.LeftButton = state == ButtonState.Down;
    }

    private void RightChanged(ButtonState state)
    {
        OnAnyButton?.Invoke(state);
        OnButtonChangeDirection?.Invoke(Direction.Right, state);
        player1ButtonSet.RightButton = state == ButtonState.Down;
    }

    private void JumpChanged(ButtonState state)
    {
        OnAnyButton?.Invoke(state);
        OnButtonJump?.Invoke(state);
        player1ButtonSet.JumpButton = state == ButtonState.Down;
    }

    private void TackleChanged(ButtonState state)
    {
        OnAnyButton?.Invoke(state);
        OnButtonTackle?.Invoke(state);
        player1ButtonSet.TackleButton = state == ButtonState.Down;
    }

    private void ThrowChanged(ButtonState state)
    {
        OnAnyButton?.Invoke(state);
        OnButtonThrow?.Invoke(state);
        player1ButtonSet.ThrowButton = state == ButtonState.Down;
    }

    private void PuntChanged(ButtonState state)
    {
        OnAnyButton?.Invoke(state);
        OnButtonPunt?.Invoke(state);
        player1ButtonSet.ThrowButton = state == ButtonState.Down;
    }
}
