namespace FumbleStar;

/// <summary>The five stats and the rating of a player or a team at one moment. Used to show how they grow.</summary>
public readonly record struct SkillStats(int Speed, int Strength, int Agility, int Control, int Stamina, int Rating)
{
    public static SkillStats Of(Item who)
    {
        var rating = who is Team team ? team.Rating : (int)MathF.Round(who.MeanStat);
        return new SkillStats(who.Speed, who.Strength, who.Agility, who.BallControl, who.Stamina, rating);
    }

    /// <summary>Interpolates linearly between two sets of stats, and rounds the results.</summary>
    /// <param name="share">Interpolation factor: 0 returns the first set of stats, 1 the second.</param>
    public static SkillStats Between(SkillStats from, SkillStats to, float share)
    {
        return new SkillStats(At(from.Speed, to.Speed), At(from.Strength, to.Strength), At(from.Agility, to.Agility),
            At(from.Control, to.Control), At(from.Stamina, to.Stamina), At(from.Rating, to.Rating));

        int At(int begin, int end) => (int)MathF.Round(float.Lerp(begin, end, share));
    }
}
