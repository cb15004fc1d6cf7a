namespace FumbleStar;

/// <summary>After a stage of a championship, whose own screen tells how it goes on.</summary>
public sealed class MatchEndChampionshipController : MatchEndFiguresController
{
    protected override void Tell()
    {
        base.Tell();
        Page["play-again"].Text().Text = "ON WE GO!";
    }

    protected override void PlayAgain() => LeaveForMenu();
}
