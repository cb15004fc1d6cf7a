namespace FumbleStar;

/// <summary>Stores the nearest opponent along the field, with the opponent's position and state.</summary>
public sealed class GetClosestEnemy : ConditionalTask
{
    public Shared<float> storeClosestEnemyPosition = 0;
    public Shared<SceneObject?> enemyObject = new();
    public Shared<bool> movingTowards = false, inPossession = false, grounded = false;
    public bool onlyCheckFacingDirection; // ignore opponents behind the character's back
    public bool ignoreDownedPlayers;

    protected override TaskResult Play()
    {
        movingTowards.Value = false;
        if (NearestOpponent(ThisX, out _, levelController.fieldLength, ignoreDownedPlayers, onlyCheckFacingDirection) is not { } enemy)
        {
            storeClosestEnemyPosition.Value = IsTeam1 ? levelController.fieldLength : -levelController.fieldLength;
            return TaskResult.Failure;
        }
        var x = enemy.X;
        storeClosestEnemyPosition.Value = x;
        enemyObject.Value = enemy.Object;
        inPossession.Value = BallOwner == enemy;
        grounded.Value = enemy.onGround;
        movingTowards.Value = enemy.facingDirection == Direction.Left ? ThisX < x : ThisX > x;
        return TaskResult.Success;
    }
}

/// <summary>Stores the nearest standing opponent.</summary>
public sealed class GetClosestEnemyObject : ConditionalTask
{
    public Shared<SceneObject?> storeValue = new();
    public bool onlyCheckFacingDirection;

    protected override TaskResult Play()
    {
        storeValue.Value = NearestOpponent(ThisX, out _, levelController.fieldLength, onlyStanding: true, onlyCheckFacingDirection)?.Object;
        return ToResult(storeValue.Value is not null);
    }
}

/// <summary>Stores the opponent whom this character shadows.</summary>
public sealed class GetTrackedPlayer : ConditionalTask
{
    public Shared<SceneObject?> storeValue = new();

    protected override TaskResult Play()
    {
        storeValue.Value = behavior?.trackedPlayerController?.Object;
        return ToResult(storeValue.Value is not null);
    }
}
