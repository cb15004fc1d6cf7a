namespace FumbleStar;

public sealed partial class LevelSettings
{
    public enum CameraFollowMethod { FollowScript = 0, CameraRig = 1 }
    public enum SpecialChargeMethod { OverTime = 0, PerAction = 1 }
    public enum CelebrationClipMethod { GlobalRandom = 0, WeightedRandom = 1, PlayerSpecific = 2 }
    public enum DifficultyChangingMethod { Constant = 0, Increasing = 1, Randomize = 2 }
    public enum PlayStyleProbabilitySequence { Ordered = 0, Random = 1 }

    /// <summary>
    /// Role of a computer player in its team. Behaviour trees get these values as variables, but none of the present trees reads them.
    /// Zones are numbered from 0 to 4: dynamicZone0 to dynamicZone4, or fullBackZone to wideReceiverZone if dynamicRoles is false.
    /// </summary>
    public sealed class AIRole
    {
        public int defaultZone;
        public int defensiveZone;
        public int offensiveZone;
        public int ballCollectQuarter;               // written to the trees' variable BallCollectQuarter, which no tree reads
        public bool enableDefenseMode;               // whether the role ever uses defensiveZone
        public float defensiveBallMinPosition;       // least x of the ball at which the role uses defensiveZone
        public bool defenseRequiresEnemyPossession;  // true if the role uses defensiveZone only while the other team has the ball
        public bool enableOffenseMode;               // whether the role ever uses offensiveZone
        public float offensiveBallMinPosition;
        public bool offenseRequiresTeamPossession;
    }

    /// <summary>The weather of one stadium: fixed, or random for each match.</summary>
    public sealed class LevelWeatherSetting
    {
        public string levelShortCode = "";
        public WeatherCondition levelWeatherCondition; // weather of the stadium if useRandomChance is false
        public float rainStrength = 0.5f;              // strength of random rain, 0 to 1
        public float snowflakesStrength = 0.5f;        // unused: density of snowflakes
        public float groundSnowStrength = 0.055f;      // thickness of snow on the ground, 0 to 1
        public bool useRandomChance;                   // true if the weather is picked at random for each match
        public float chanceOfRain;                     // chance of rain, 0 to 1
        public float chanceOfSnow;
    }

    public sealed class CelebrationClipRandomProbability
    {
        public string animationClip = "";
        public float weighting;
    }
}
