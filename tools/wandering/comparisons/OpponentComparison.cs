namespace Tools;

/// <summary>Checks that the opponent whom the home screen or a knockout's result has named is the one who then plays.</summary>
public sealed class OpponentComparison : ServerComparison
{
    private string? nextInLeague, nextInKnockout; // names as the screen has shown them; null if it has named none
    private int userId; // id of the user to whom the home screen has named the opponent
    private LevelController? match;
    private bool isCompared;

    protected override void OnBegin() => (match, nextInLeague, nextInKnockout) = (null, null, null);

    public override void OnTick()
    {
        if (CurrentUser.Instance.user?.Id is { } id && id != userId) (userId, nextInLeague) = (id, null);
        if (!ReferenceEquals(match, SimulatedSession.Match)) (match, isCompared, nextInKnockout) = (SimulatedSession.Match, false, null);
        if (match is null) nextInLeague = FindText("opponent-team", within: "next-match") ?? nextInLeague;
        else if (IsMatchOver) (isCompared, nextInLeague, nextInKnockout) = (false, null, FindText("team", within: "next-opponent"));
        else if (!isCompared && match is { gameState: GameState.playing })
        {
            isCompared = true;
            var named = match.GameType switch { GameType.League => nextInLeague, GameType.Knockout => nextInKnockout, _ => null };
            var (first, second) = match.NameOf(team2: true);
            var plays = ScreenTexts.Normalize($"{first} {second}");
            if (named is not null && named != plays) Report($"{named} was named as the next opponent, but {plays} plays");
            nextInLeague = null; // each match changes the opponent of the next one
        }
    }

    private string? FindText(string name, string within) =>
        World.FindComponents<Label>().Find(label => label.Object.Name == name && label.Transform.Parent?.Object.Name == within) is { } label
            ? ScreenTexts.Normalize(label.Text)
            : null;
}
