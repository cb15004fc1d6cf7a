/*
 * Adds up time-weighted measurements of one team frame by frame. RecordFrame feeds the running
 * totals, which are never reset, and Fill divides them into averages over the frames recorded so
 * far.
 */
namespace Tools;

/// <summary>Measures how one team moves: changes of direction, distances between players, and position in defence.</summary>
internal sealed class TeamRecorder(LevelController match, bool team2)
{
    /// <summary>Lowest speed that counts as running, in units of the field per second.</summary>
    private const float RunningSpeed = 1.5f;

    private readonly Dictionary<PlayerController, float> lastSpeeds = [];
    private double turns, runningTime;
    private double distances, distanceTime;
    private double goalSideTime, defendingTime;

    /// <summary>Records a frame of play.</summary>
    public void RecordFrame(float seconds)
    {
        var team = match.CharactersOf(team2);
        if (match.ball is not { } ball || team.Count == 0) return;
        foreach (var player in team)
            if (player != ball.Owner) CountTurns(player, seconds);
        MeasureDistances(team, seconds);
        // A ball without an owner counts as defending too.
        if (ball.Owner is { } owner && owner.InTeam2 == team2) return;
        defendingTime += seconds;
        var toOwnEnd = team2 ? 1 : -1;
        if (team.Exists(player => player.IsAnimated && (player.X - ball.rb.Position.X) * toOwnEnd > 0)) goalSideTime += seconds;
    }

    private void CountTurns(PlayerController player, float seconds)
    {
        if (!player.IsAnimated) return;
        runningTime += seconds;
        var speed = player.anchorRigidbody.Velocity.X;
        if (MathF.Abs(speed) < RunningSpeed) return;
        // Speeds of 2, 0.5 and -2 count as one turn, because the slow frame isn't stored. A
        // player's first run is compared with 0 and counts none.
        if (lastSpeeds.GetValueOrDefault(player) * speed < 0) turns++;
        lastSpeeds[player] = speed;
    }

    private void MeasureDistances(List<PlayerController> team, float seconds)
    {
        for (var i = 0; i < team.Count; i++)
            for (var j = 0; j < i; j++)
            {
                // Players at 0, 2 and 6 add 2 + 6 + 4 over three pairs, a mean of 4.
                distances += MathF.Abs(team[i].X - team[j].X) * seconds;
                distanceTime += seconds;
            }
    }

    public void Fill(TeamMetrics metrics)
    {
        // The divisor is at least 1, so empty totals give 0, and less than a second isn't scaled
        // up.
        metrics.turns = turns / Math.Max(1, runningTime);
        metrics.spread = distances / Math.Max(1, distanceTime);
        metrics.goalSide = goalSideTime / Math.Max(1, defendingTime);
    }
}
