namespace FumbleStar;

/// <summary>A league's place on the trophies' shelf: a shadow until the user has left that league behind.</summary>
internal sealed class LeagueCardController(Drawn place)
{
    /// <param name="own">How many leagues lie below the user's own.</param>
    public void Draw(League league, int own)
    {
        var badge = place.Picture("emblem");
        (badge.Sprite, badge.Color) = (league.GetEmblem(), league.Number < own ? Color.White : HouseColors.Ink.WithAlpha(0.5f));
        place.Text("name").Text = league.NumberedName;
        place.Text("name").Color = league.Number == own ? HouseColors.Gold : HouseColors.QuietLetters;
        place.Show("done", league.Number < own);
    }
}
