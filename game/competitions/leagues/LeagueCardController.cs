namespace FumbleStar;

/// <summary>A league's place on the trophy shelf, dark until the user has moved up from that league.</summary>
internal sealed class LeagueCardController(DrawnPart place)
{
    /// <param name="own">Number of the user's league: 0 for the lowest, -1 for none.</param>
    public void Draw(League league, int own)
    {
        var badge = place.Picture("emblem");
        (badge.Sprite, badge.Color) = (league.GetEmblem(), league.Number < own ? Color.White : Palette.Ink.WithAlpha(0.5f));
        place.Text("name").Text = league.NumberedName;
        place.Text("name").Color = league.Number == own ? Palette.Gold : Palette.QuietText;
        place.Show("done", league.Number < own);
    }
}
