namespace FumbleStar;

/// <summary>Succeeds if the match is in a certain state. With NotEquals, it succeeds in any other state.</summary>
public sealed class CheckMatchState : ConditionalTask
{
    public GameState State;
    public Shared<bool> NotEquals = false;

    protected override TaskResult Play() => ToResult(levelController.gameState == State != NotEquals);
}

/// <summary>Succeeds if the character is in a certain state. With NotEquals, it succeeds in any other state.</summary>
public sealed class CheckPlayerState : ConditionalTask
{
    public PlayerState State;
    public Shared<bool> NotEquals = false;

    protected override TaskResult Play() => ToResult(thisPlayer.state == State != NotEquals);
}

/// <summary>
/// Succeeds if the character in otherPlayerObject is in a certain state; with NotEquals, if it is in any other state. Fails if there is no
/// such character.
/// </summary>
public sealed class CheckOtherPlayerState : ConditionalTask
{
    public Shared<SceneObject?> otherPlayerObject = new();
    public PlayerState State;
    public Shared<bool> NotEquals = false;

    protected override TaskResult Play() =>
        ToResult(otherPlayerObject.Value.OrNull()?.GetComponent<PlayerController>() is { } other && other.state == State != NotEquals);
}

/// <summary>Succeeds if the character in otherPlayerObject stands on the ground. Fails if there is no such character.</summary>
public sealed class IsOnGround : ConditionalTask
{
    public Shared<SceneObject?> otherPlayerObject = new();

    protected override TaskResult Play() =>
        ToResult(otherPlayerObject.Value.OrNull()?.GetComponent<PlayerController>() is { onGround: true });
}

/// <summary>
/// Succeeds if the team's play gives the character a certain role, such as passer. With NotEquals, it succeeds for any other role.
/// </summary>
public sealed class CheckPlayerType : ConditionalTask
{
    public Play.PlayerType Type;
    public Shared<bool> NotEquals = false;

    protected override TaskResult Play() => ToResult(behavior is not null && behavior.playerType == Type != NotEquals);
}

/// <summary>Succeeds if the computer's team has a certain play style. Always fails for team 1.</summary>
public sealed class CheckPlayStyle : ConditionalTask
{
    public Shared<int> playStyle = 0; // the team's present play style, as stored by GetMentalityAndPlayStyle
    public PlayStyle Style;

    protected override TaskResult Play() => ToResult(!IsTeam1 && playStyle == (int)Style);
}

/// <summary>Succeeds if the character blocks opponents for a teammate who has the ball.</summary>
public sealed class IsPlayerBlocking : ConditionalTask
{
    protected override TaskResult Play() => ToResult(thisPlayer.blocking);
}

/// <summary>Always fails. Kept because behaviour trees may name this condition.</summary>
public sealed class IsPlayerColliding : ConditionalTask
{
    protected override TaskResult Play() => TaskResult.Failure;
}

/// <summary>Succeeds if any character of this team celebrates. With checkOpponents, it tests the other team instead.</summary>
public sealed class IsTeamCelebrating : ConditionalTask
{
    public Shared<bool> checkOpponents = false;

    protected override TaskResult Play()
    {
        foreach (var player in checkOpponents ? Opponents : Teammates)
            if (player.state == PlayerState.Celebrating) return TaskResult.Success;
        return TaskResult.Failure;
    }
}
