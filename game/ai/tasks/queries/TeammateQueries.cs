namespace FumbleStar;

/// <summary>
/// Stores the standing teammate furthest ahead of this character. FB (full back), QB, C, OG and WR select the playing positions that count.
/// </summary>
public sealed class GetFarthestTeammate : ConditionalTask
{
    public Shared<SceneObject?> storeValue = new();
    public Shared<bool> FB = false, QB = false, C = false, OG = false, WR = false;

    protected override TaskResult Play()
    {
        PlayerController? farthest = null;
        foreach (var teammate in Teammates)
        {
            if (!teammate.isRagdolling && IsWanted(teammate) && IsAhead(teammate.X, farthest is null ? ThisX : farthest.X))
                farthest = teammate;
        }
        storeValue.Value = farthest?.Object;
        return ToResult(farthest is not null);
    }

    private bool IsWanted(PlayerController teammate) => teammate.behavior?.playerPosition switch
    {
        PlayerPosition.FullBack => FB,
        PlayerPosition.QuarterBack => QB,
        PlayerPosition.Centre => C,
        PlayerPosition.OffensiveGuard => OG,
        PlayerPosition.WideReceiver => WR,
        _ => true,
    };
}

/// <summary>Stores the standing character of the team that is nearest to the ball, possibly this one.</summary>
public sealed class GetTeammateClosestToBall : ConditionalTask
{
    public Shared<SceneObject?> storeValue = new();

    private PlayerController? nearest;

    protected override TaskResult Play()
    {
        if (Ball is not { } ball) nearest = null;
        else
        {
            var shortest = levelController.fieldLength;
            foreach (var teammate in Teammates)
            {
                if (teammate.isRagdolling || MathF.Abs(teammate.X - ball.rb.Position.X) is var distance && distance >= shortest) continue;
                (nearest, shortest) = (teammate, distance);
            }
        }
        storeValue.Value = nearest.OrNull()?.Object;
        return ToResult(storeValue.Value is not null);
    }
}

/// <summary>Stores the character that chases the ball for a team. If there is none, the variable keeps its value.</summary>
public sealed class GetChasingPlayer : ConditionalTask
{
    public Shared<SceneObject?> chasingTeammate = new();
    public Shared<int> teamNumber = 0;

    protected override TaskResult Play()
    {
        if (ControllerOf(teamNumber)?.chasingPlayer is { } chaser) chasingTeammate.Value = chaser.Object;
        return TaskResult.Success;
    }
}

/// <summary>Base of tasks that find the teammate with a certain <see cref="PlayerPosition"/>, such as full back.</summary>
public abstract class TeamRoleQuery : ConditionalTask
{
    public PlayerPosition characterRole;

    protected PlayerController? FindHolder()
    {
        if (characterRole == PlayerPosition.Unassigned) EngineLog.Warning("CharacterRole is Unassigned");
        else
            foreach (var teammate in Teammates)
                if (teammate.behavior?.playerPosition == characterRole) return teammate;
        return null;
    }
}

public sealed class GetTeamRoleObject : TeamRoleQuery
{
    public Shared<SceneObject?> storeValue = new();

    protected override TaskResult Play()
    {
        if (FindHolder() is not { } holder) return TaskResult.Failure;
        storeValue.Value = holder.Object;
        return TaskResult.Success;
    }
}

public sealed class GetTeamRolePosition : TeamRoleQuery
{
    public Shared<float> storeValue = 0;

    protected override TaskResult Play()
    {
        var holder = FindHolder();
        if (holder is not null) storeValue.Value = holder.X;
        else if (characterRole != PlayerPosition.Unassigned) storeValue.Value = IsTeam1 ? -FarAway : FarAway;
        return ToResult(holder is not null);
    }
}
