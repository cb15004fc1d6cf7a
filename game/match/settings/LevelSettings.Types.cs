namespace FumbleStar;

public sealed partial class LevelSettings
{
    public enum CameraFollowMethod { FollowScript = 0, CameraRig = 1 }
    public enum SpecialChargeMethod { OverTime = 0, PerAction = 1 }
    public enum CelebrationClipMethod { GlobalRandom = 0, WeightedRandom = 1, PlayerSpecific = 2 }
    public enum DifficultyChangingMethod { Constant = 0, Increasing = 1, Randomize = 2 }
    public enum PlayStyleProbabilitySequence { Ordered = 0, Random = 1 }

    /// <summary>Role of a computer player in its team. Zones are numbers of the dynamic zones.</summary>
    public sealed class AIRole
    {
        public int defaultZone;
        public int defensiveZone;
        public int offensiveZone;
        public int ballCollectQuarter;               // quarter of the field up to which the player runs for a loose ball
        public bool enableDefenseMode;               // whether the role ever uses the defensive zone
        public float defensiveBallMinPosition;       // x of the ball that sends the player to the defensive zone
        public bool defenseRequiresEnemyPossession;  // uses the defensive zone only while the other team has the ball
        public bool enableOffenseMode;               // whether the role ever uses the offensive zone
        public float offensiveBallMinPosition;
        public bool offenseRequiresTeamPossession;
    }

    /// <summary>The weather of one stadium: fixed, or random for each match.</summary>
    public sealed class LevelWeatherSetting
    {
        public string levelShortCode = "";
        public WeatherCondition levelWeatherCondition; // used if useRandomChance is false
        public float rainStrength = 0.5f;              // strength of random rain, 0 to 1
        public float snowflakesStrength = 0.5f;        // unused: density of snowflakes
        public float groundSnowStrength = 0.055f;      // thickness of snow on the ground, 0 to 1
        public bool useRandomChance;                   // draws the weather at random
        public float chanceOfRain;                     // 0 to 1
        public float chanceOfSnow;
    }

    public sealed class CelebrationClipRandomProbability
    {
        public string animationClip = "";
        public float weighting;
    }
}
