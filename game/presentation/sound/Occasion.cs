namespace FumbleStar;

/// <summary>Kind of event on which the announcer comments, such as a kick or a touchdown. Times are in real seconds.</summary>
/// <param name="MinSilence">How long the announcer must have been silent before the comment. Urgent occasions need less.</param>
/// <param name="MaxWait">How long the comment can wait for that silence. Then it is dropped.</param>
/// <param name="Priority">Decides which other comments this one can interrupt.</param>
public sealed record Occasion(float MinSilence, float MaxWait = 0, CommentPriority Priority = CommentPriority.Talk)
{
    private static readonly Occasion
        Score = new(MinSilence: 0, MaxWait: 3, CommentPriority.Score),
        End = new(MinSilence: 0, MaxWait: 8, CommentPriority.Score), // can wait until the comment on the deciding score is over
        Feat = new(MinSilence: 1, MaxWait: 1.5f, CommentPriority.Feat),
        Clock = new(MinSilence: 2.5f, MaxWait: 1.5f, CommentPriority.Play),
        Kick = new(MinSilence: 0.4f, MaxWait: 1.5f, CommentPriority.Play), // comments on a kick, while the ball flies
        Pass = new(MinSilence: 4, MaxWait: 1, CommentPriority.Play),
        Play = new(MinSilence: 7, MaxWait: 0.5f),
        Chat = new(MinSilence: 5, MaxWait: 10);

    /// <summary>All occasions by name.</summary>
    private static readonly Dictionary<string, Occasion> All = new()
    {
        ["welcome"] = new(MinSilence: 0),
        // Remark on what is at stake, the teams or the sponsor. Often begins just before the kick, whose comment must not interrupt it.
        ["opening"] = new(MinSilence: 0.4f, MaxWait: 6, CommentPriority.Play),

        ["kickoff"] = new(MinSilence: 0.6f, MaxWait: 1.5f, CommentPriority.Play), // fits between the comment on a score and the kick
        ["bigPunt"] = Kick,
        ["smallPunt"] = Kick,
        ["rocketKick"] = new(MinSilence: 0, MaxWait: 2.5f, CommentPriority.Feat), // waits until the line for the kick-off is over
        ["chargingPunt"] = new(MinSilence: 0.6f, MaxWait: 1),
        ["punting"] = Kick,

        ["chargingThrow"] = Play,
        ["throwing"] = Play,
        ["quickThrowing"] = Play,
        ["rocketPass"] = Feat,
        ["rushing"] = Pass,
        ["throwCaught"] = Pass, // more important than the comment on the throw, as only now the throw has succeeded
        ["possession"] = Play,
        ["tackle"] = Play,
        ["fumble"] = Feat,
        ["interception"] = Feat,
        ["special"] = Feat,

        ["touchdown"] = Score,
        ["fieldGoal"] = Score,

        ["gameTimeThirdQuarter"] = Clock,
        ["gameTimeFourthQuarter"] = Clock,
        ["gameTime60SecondsLeft"] = Clock,
        ["gameTime45SecondsLeft"] = Clock,
        ["gameTime30SecondsLeft"] = Clock,
        ["gameTime10SecondsLeft"] = new(MinSilence: 2.5f, MaxWait: 4, CommentPriority.Play), // waits longer, as it is the last one
        ["gameTimeSuddenDeath"] = new(MinSilence: 0, MaxWait: 3, CommentPriority.News), // interrupted only by comments on scores

        ["end"] = End,
        ["chat"] = Chat, // remarks on the game, the weather and the crowd
    };

    public static Occasion Of(string name) => All[name];

    /// <summary>
    /// True if a comment on this occasion can interrupt the current one. Scores and news interrupt all comments of lower priority. Comments
    /// with the priority Feat, such as on a fumble, interrupt only those with the priority Talk.
    /// </summary>
    public bool CanInterrupt(Occasion current) => Priority switch
    {
        CommentPriority.Score or CommentPriority.News => current.Priority < Priority,
        CommentPriority.Feat => current.Priority == CommentPriority.Talk,
        _ => false,
    };
}

public enum CommentPriority { Talk, Play, Feat, News, Score }
