namespace FumbleStar;

/// <summary>Texts and icons for the goals of challenges.</summary>
public static class GoalTexts
{
    public static string Describe(UserGoal goal)
    {
        var many = goal.TargetValue > 1 ? "s" : "";
        var (verb, noun) = goal.Condition switch
        {
            Goal.Condition.Touchdowns => ("Score", "Touchdown" + many),
            Goal.Condition.FieldGoals => ("Score", "Field Goal" + many),
            Goal.Condition.RushYards => ("Get", "Rush Yards"),
            Goal.Condition.PassYards => ("Get", "Pass Yards"),
            Goal.Condition.Tackles => ("Get", "Tackle" + many),
            Goal.Condition.Interceptions => ("Get", "Interception" + many),
            Goal.Condition.LeagueWins => ("Win", "Game" + many),
            Goal.Condition.TrainPlayers => ("Upgrade", "Player" + many),
            Goal.Condition.ReachTeamScore => ("Reach Team Rating", ""),
            Goal.Condition.UpgradeTeamLevel => ("Upgrade", "Team" + many),
            Goal.Condition.GainXP => ("Gain", "XP"),
            Goal.Condition.UnlockPlayer => ("Unlock", "Player" + many),
            Goal.Condition.UnlockTeam => ("Unlock", "Team" + many),
            Goal.Condition.OpenDailyGiftBox => ("Open", "Daily Gift Box" + (many == "" ? "" : "es")),
            Goal.Condition.OpenTDBox => ("Open", "Touchdown Box" + (many == "" ? "" : "es")),
            _ => ("", ""),
        };
        return verb == "" && goal.goal is { Description: not "" } known ? known.Description : $"{verb} {goal.TargetValue} {noun}".Trim();
    }

    public static string IconOf(Goal.Condition condition) => condition switch
    {
        Goal.Condition.Touchdowns or Goal.Condition.TouchdownsInAGame => "icon-ball",
        Goal.Condition.FieldGoals => "goal-emblem-field-goal",
        Goal.Condition.RushYards => "icon-boot",
        Goal.Condition.PassYards => "icon-target",
        Goal.Condition.Tackles => "icon-helmet",
        Goal.Condition.Interceptions => "icon-glove",
        Goal.Condition.LeagueWins => "icon-league",
        Goal.Condition.OpenDailyGiftBox => "icon-gift",
        Goal.Condition.OpenTDBox => "chest-silver-closed",
        Goal.Condition.TrainPlayers or Goal.Condition.UpgradeTeamLevel => "icon-strength",
        _ => "icon-star",
    };
}
