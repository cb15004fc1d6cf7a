namespace FumbleStar;

/// <remarks>Where the character looks, and its facial expressions.</remarks>
public partial class PlayerController
{
    private const float NotChosen = -1;

    private float headFlipTimer;
    private float headFlipGlanceCheckTime = NotChosen;
    private float glanceCheckTimer;

    // --- Glances over the shoulder ---

    /// <summary>Makes the character look back for a moment, at random intervals, if an opponent is behind it.</summary>
    private void Glance(LevelController match)
    {
        var settings = match.levelSetting;
        if (headFlipped)
        {
            headFlipTimer += Clock.Delta;
            if (headFlipTimer < settings.headFlipGlanceTime) return;
            headFlipTimer = 0;
            FlipHead();
            return;
        }
        if (headFlipGlanceCheckTime < 0)
            headFlipGlanceCheckTime = World.GameRandom.Range(settings.headFlipCheckMinTime, settings.headFlipCheckMaxTime);
        glanceCheckTimer += Clock.Delta;
        if (glanceCheckTimer < headFlipGlanceCheckTime) return;
        (headFlipGlanceCheckTime, glanceCheckTimer) = (NotChosen, 0);
        if (World.GameRandom.NextBool(settings.headFlipChance) && IsOpponentBehind(match)) FlipHead();
    }

    private bool IsOpponentBehind(LevelController match)
    {
        foreach (var opponent in match.OpponentsOf(this))
            if (DistanceInFacingDirection(opponent.X) < -match.levelSetting.headFlipEnemyBehindRange) return true;
        return false;
    }

    // --- Facing the ball or the end zone ---

    private void ChooseWhatToFace(LevelController match)
    {
        var settings = match.levelSetting;
        faceAttachable = faceForwards = false;
        if (match.ball is not { } ball) return;
        var holder = ball.Owner;
        if (settings.faceTowardsBall && holder != this && IsBallInSight(ball, settings))
            faceAttachable = ByPossession(
                holder,
                friendly: settings.faceTowardsBallFriendlyPossession,
                enemy: settings.faceTowardsBallEnemyPossession,
                nobody: settings.faceTowardsBallNoPossession);
        if (settings.faceTowardsEndZone && IsNearGoal(match))
            faceForwards = holder == this
                ? settings.faceTowardsEndZoneInPossession
                : ByPossession(
                    holder,
                    friendly: settings.faceTowardsEndZoneFriendlyPossession,
                    enemy: settings.faceTowardsEndZoneEnemyPossession,
                    nobody: settings.faceTowardsEndZoneNoPossession);
        if (!faceAttachable && settings.lastManFaceBall && (holder is null || IsOpponent(holder)))
            faceAttachable = IsLastManAtHome(settings);
    }

    private bool ByPossession(PlayerController? holder, bool friendly, bool enemy, bool nobody) =>
        holder is null ? nobody : IsOpponent(holder) ? enemy : friendly;

    private bool IsBallInSight(Ball ball, LevelSettings settings)
    {
        var place = ball.rb.Position;
        return MathF.Abs(place.X - X) <= settings.faceTowardsBallRange && place.Y < settings.faceTowardsBallMaxBallHeight;
    }

    private bool IsNearGoal(LevelController match) =>
        ballImHolding is not null && match.GoalOf(this) is { } goal
        && MathF.Abs(goal.Position.X - X) <= match.levelSetting.faceTowardsEndZoneRange;

    private bool IsLastManAtHome(LevelSettings settings)
    {
        var order = isPlayer1 ? TeamStates.instance?.team1CurrentOrder : TeamStates.instance?.team2CurrentOrder;
        if (order is not [var last, ..] || last != this) return false;
        return isPlayer1
            ? X <= settings.movementZone.X + settings.lastManFaceBallZone
            : X >= settings.movementZone.Y - settings.lastManFaceBallZone;
    }

    // --- Facial expressions ---

    /// <summary>
    /// Shows one of the expressions at random, for a time in seconds. If there are several, the last one is never chosen.
    /// </summary>
    public void SetPlayerExpression(Expression[] expressions, float time)
    {
        if (expressions.Length == 0) return;
        ExpressionController.instance?.SetExpressionOnPlayer(
            this, expressions[World.CosmeticRandom.Range(0, expressions.Length - 1)], time);
    }
}
