namespace FumbleStar;

/// <summary>What lies on the way through a championship.</summary>
public static class ChampionshipWay
{
    extension(ChampionshipStage stage)
    {
        /// <summary>It must be won; others give something to whoever comes by.</summary>
        public bool IsMatch => (StageType)stage.StageType is StageType.Match or StageType.Cup;
    }

    extension(ChampionshipStage[] stages)
    {
        /// <summary>Those of one championship, from the first to the last.</summary>
        public ChampionshipStage[] Of(int championshipId) => [.. stages.Where(stage => stage.ChampionshipId == championshipId).OrderBy(static stage => stage.Index)];
    }
}
