namespace FumbleStar;

/// <summary>Button for a league, drawn as a step of stairs. One of the user's players stands on the step of the user's league.</summary>
public sealed class LeagueButtonController : InterfaceComponent
{
    private const string Own = "league-browser/ladder/league-button-7", Other = "league-browser/ladder/league-button-4";

    // Position of the lowest league's step, and offset from each step to the next, in pixels.
    private static readonly Vector2 first = new(34, 612);
    internal static readonly Vector2 Distance = new(229, 42);
    // The step of the league whose details are shown rises by ChosenRise pixels in RiseTime seconds. StairHeight is the height of all steps
    // in pixels, so that their lower ends stay below the window.
    private const float ChosenRise = 12, RiseTime = 0.2f, StairHeight = 1600;

    private static readonly Color lockedTint = Color.Html("#8a8794");

    private DrawnPart step = null!;

    public League league = null!;
    public int leagueIndex; // 0 for the lowest league

    public Button Button => step.Button();

    /// <summary>Returns the width in pixels of the stairs on which the leagues are drawn, one on each step.</summary>
    internal static float LengthOf(int steps) => first.X + steps * Distance.X;

    private Vector2 Place => new(first.X + leagueIndex * Distance.X, leagueIndex * Distance.Y - first.Y);

    /// <param name="own">Index of the user's league.</param>
    /// <param name="window">Visible part of the stairs. Emblems grow towards its middle.</param>
    public static LeagueButtonController Create(Transform stairs, League league, int leagueIndex, int own, RectTransform window)
    {
        var step = Widgets.DrawnPart(stairs, leagueIndex == own ? Own : Other);
        step.Object.Name = $"League_Button_{leagueIndex}";
        var button = step.Object.AddComponent<LeagueButtonController>(button =>
            (button.step, button.league, button.leagueIndex) = (step, league, leagueIndex));
        step.Box.AnchoredPosition = button.Place;
        step.Picture("emblem").Object.AddComponent<ScaleWhenCentered>(grows =>
            (grows.window, grows.startScaleUpDist, grows.ScaleUpSize) = (window, 2 * Distance.X, 1.25f));
        button.Draw(own);
        return button;
    }

    private void Draw(int own)
    {
        var (stair, metal) = (step.Picture("stair"), LeagueColors.Of(league.LeagueTier));
        stair.RectTransform.OffsetMin -= new Vector2(0, StairHeight - stair.RectTransform.Size.Y);
        stair.CatchesPointers = step.Picture("emblem").CatchesPointers = true; // the whole step reacts to presses, not only its edge
        stair.Color = leagueIndex <= own ? metal : Color.Lerp(metal, lockedTint, 0.35f);
        step.Picture("emblem").Sprite = league.GetEmblem();
        step.Text("number").Text = league.NumberedName;
        step.Text("entry").Text = $"{league.EntryRequirement:N0}+";
        if (leagueIndex != own) step.Picture("mark").Sprite = Widgets.Sprite(leagueIndex < own ? "icon-done" : "icon-padlock");
        else
        {
            step.Show("emblem", own >= LeaguePopupController.StepsBefore); // the panel below would cut off emblems of the lowest leagues
            if (CurrentUser.Instance.Team is { } team) step.Figure("ricoslick").Show(team.players[0], team, Expression.Happy);
        }
    }

    /// <summary>Raises the league's step of the stairs, because the league's details are shown.</summary>
    public void SetPanelActive() => MoveTo(Place + new Vector2(0, ChosenRise));

    public void SetPanelInactive() => MoveTo(Place);

    private void MoveTo(Vector2 place) => World.Tweens.MoveAnchored(RectTransform, place, RiseTime).OnRealTime();
}
