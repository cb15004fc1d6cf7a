namespace FumbleStar;

public sealed partial class LevelSettings
{
    public enum AIMethod { ScriptedLogic = 0, BehaviourTree = 1 }
    public enum CameraFollowMethod { FollowScript = 0, CameraRig = 1 }
    public enum SpecialChargeMethod { OverTime = 0, PerAction = 1 }
    public enum PuntMethod { TargetDistance = 0, TargetForce = 1 }
    public enum CelebrationClipMethod { GlobalRandom = 0, WeightedRandom = 1, PlayerSpecific = 2 }
    public enum CharacterSpawnMethod { Instantiation = 0, Pooling = 1 }
    public enum JumpLandingMethod { Disabled = 0, Animated = 1, BodyPosLerp = 2 }
    public enum PoolResetMethod { Never = 0, OnScore = 1, OnPlayerDown = 2 }
    public enum DifficultyChangingMethod { Constant = 0, Increasing = 1, Randomize = 2 }
    public enum PlayStyleProbabilitySequence { Ordered = 0, Random = 1 }
    public enum TackleForceMode { PreRagdoll = 0, Force = 1, PositionalForce = 2 }
    public enum TackleForceMethod { Simulated = 0, Transferred = 1 }
    public enum QuickThrowMechanic { Animate = 0, QuickRelease = 1 }
    public enum QuickThrowMethod { ThrowAngle = 0, TargetAngle = 1 }
    public enum AlternateAnimationSelectionMethod { Default = 0, RandomizeAtStart = 1, RandomizeEachAction = 2 }
    public enum ScoreEffects { None = 0, LaunchCoin = 1, LaunchTrophy = 2 }
    public enum ScoreCameraEffectsMethod { TouchdownCamera = 0, ScoreCameraEffects = 1 }

    /// <summary>Frames or physics steps per second.</summary>
    public enum Rate { r30Hz = 0, r60Hz = 1, r75Hz = 2, r120Hz = 3 }

    /// <summary>What a computer player does in its team. Zones are numbers of the dynamic zones.</summary>
    public sealed class AIRole
    {
        public int defaultZone;
        public int defensiveZone;
        public int offensiveZone;
        public int ballCollectQuarter;               // quarter of the field up to which it runs for a loose ball
        public bool enableDefenseMode;               // whether the role ever uses the defensive zone
        public float defensiveBallMinPosition;       // x of the ball that sends the player to the defensive zone
        public bool defenseRequiresEnemyPossession;  // only while the other team has the ball
        public bool enableOffenseMode;               // whether the role ever uses the offensive zone
        public float offensiveBallMinPosition;
        public bool offenseRequiresTeamPossession;
    }

    /// <summary>The weather of one stadium: always the same, or drawn for each match.</summary>
    public sealed class LevelWeatherSetting
    {
        public string levelShortCode = "";
        public WeatherCondition levelWeatherCondition; // fixed weather, without useRandomChance
        public float rainStrength = 0.5f;              // strength of random rain, 0 to 1
        public float snowflakesStrength = 0.5f;        // unused: density of snowflakes
        public float groundSnowStrength = 0.055f;      // thickness of snow on the ground, 0 to 1
        public bool useRandomChance;                   // draws the weather at random
        public float chanceOfRain;                     // 0 to 1
        public float chanceOfSnow;
    }

    public sealed class DeviceOverrides
    {
        public Rate frameRate;
        public Rate physicsRate;
    }

    public sealed class CelebrationClipRandomProbability
    {
        public string animationClip = "";
        public float weighting;
    }

    public sealed class AlternateAnimationClip
    {
        public string overrideName = "";
        public string clip = "";
        public float weight;
    }

    public sealed class AlternateAnimationsSet
    {
        public string name = "";
        public int specificPlayerId = -1;
        public AlternateAnimationClip[] alternateAnimationClips = [];
    }
}
