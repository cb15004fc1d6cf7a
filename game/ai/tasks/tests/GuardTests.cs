namespace FumbleStar;

/// <summary>The computer may play this character's team.</summary>
public sealed class IsAIActive : ConditionalTask
{
    protected override TaskResult Play() => Answer(IsTeam1 ? !levelController.stopTeam1Ai : !levelController.stopTeam2Ai);
}

/// <summary>The user steers somebody else.</summary>
public sealed class UserNotControlling : ConditionalTask
{
    protected override TaskResult WithoutCharacter => TaskResult.Success;
    protected override TaskResult Play() => Answer(!thisPlayer.isUserControlling);
}

/// <summary>The match is in a certain state, or in any other one.</summary>
public sealed class CheckMatchState : ConditionalTask
{
    public GameplayController.GameState State;
    public Shared<bool> NotEquals = false;

    protected override TaskResult Play() => Answer(levelController.gameState == State != NotEquals);
}
