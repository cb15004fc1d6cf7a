namespace FumbleStar;

/// <summary>The five stats and the rating of a player or a team at one moment. Used to show how they grow.</summary>
public readonly record struct SkillStats(int Speed, int Strength, int Agility, int Control, int Stamina, int Rating)
{
    public static SkillStats Of(Item who) =>
        new(who.Speed, who.Strength, who.Agility, who.BallControl, who.Stamina, who is Team team ? team.Rating : (int)MathF.Round(who.MeanStat));

    /// <param name="share">0 returns the stats in from, 1 those in to. Values between 0 and 1 interpolate.</param>
    public static SkillStats Between(SkillStats from, SkillStats to, float share)
    {
        return new SkillStats(At(from.Speed, to.Speed), At(from.Strength, to.Strength), At(from.Agility, to.Agility),
            At(from.Control, to.Control), At(from.Stamina, to.Stamina), At(from.Rating, to.Rating));

        int At(int begin, int end) => (int)MathF.Round(float.Lerp(begin, end, share));
    }
}
