namespace FumbleStar;

/// <summary>Extensions for the stages of championships.</summary>
public static class ChampionshipWay
{
    extension(ChampionshipStage stage)
    {
        /// <summary>True if the stage is a match, which must be won. Other stages give a prize or a draft.</summary>
        public bool IsMatch => (StageType)stage.StageType is StageType.Match or StageType.Cup;
    }

    extension(ChampionshipStage[] stages)
    {
        /// <summary>Those of one championship, from the first to the last.</summary>
        public ChampionshipStage[] Of(int championshipId) => [.. stages.Where(stage => stage.ChampionshipId == championshipId).OrderBy(static stage => stage.Index)];
    }
}
