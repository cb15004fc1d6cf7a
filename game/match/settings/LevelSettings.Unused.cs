namespace FumbleStar;

/// <summary>Settings that nothing in the game reads, with their types. They exist because settings files may contain them.</summary>
public sealed partial class LevelSettings
{
    public DeviceOverrides[] deviceOverrides = [];
    public float simulatedPlayChanceOfEnemyPossession;
    public float hideBigScoresAfterTimeAfterKickoffClick;
    public bool fakeP1ControlMarkerOnSpawn = true;

    public AIMethod aiMethod;
    public int[] firstGameDifficultyLevels = [];
    public bool emojiButtonsTriggerConfetti = true;
    public float tournamentPodiumDisplayTime = 5;

    public bool useDynamicOcclusionCullingForCrowdRenderers;
    public bool enableInGameMatchmaking;
    public Vector2 matchmakingTimeoutMinMax;
    public float longWaitCutoff;
    public Vector2 matchmakingLongWaitTimeoutMinMax;

    public bool ballPositionInfluencesCamera;
    public bool zoomOnDive;
    public bool slowmoBasedOnBallPosition;
    public bool slowmoOnDive;
    public Vector2 slowmoLeftRightBallPositions;
    public int ballPositionCheckSkipFrames = 10;
    public float camStateChangeDelayTimer = 1;
    public float lookAtHeightCutoff = 2;
    public float returnFromThrowCamDelay = 1;
    public float cameraShakeOnTackleDeflect = 0.25f;
    public float inAirLerpSpeedModifer = 1;
    public float showOverviewCameraForSeconds;

    public int defaultStatValue = 50;
    public float speedMaxIncreasePercent;
    public float strengthMaxIncreasePercent;
    public float agilityMaxIncreasePercent;
    public float ballControlMaxIncreasePercent;
    public float staminaMaxIncreasePercent;

    public CharacterSpawnMethod characterSpawnMethod;
    public CharacterSpawnMethod characterRespawnMethod;
    public bool reinstantiation = true;
    public float reinstantiationDelay = 0.4f;
    public CharacterSpawnMethod characterReinstantiationMethod;
    public PoolResetMethod poolResetMethod;
    public bool restoreBodyPartPositions = true;
    public bool maintainBodyComponentPositions = true;
    public bool restoreVirtualYPos = true;
    public bool playerBodyKinematicOnIdle = true;
    public bool toggleKinematicOnStanding = true;
    public float kinematicBodyIdleAngle = -4;
    public float kinematicBodyRunAngle = -20;
    public bool throttleVelocity;
    public Vector3 throttleVelocityLimits;

    public float ragdollRigidbodyMass = 10;
    public float ragdollRigidbodyDrag = 0.1f;
    public float ragdollRigidbodyAngularDrag = 0.1f;
    public bool dynamicRagdollJointLimits;
    public Vector2 ragdollJointTwistLimits;
    public bool ragdollSupressForces;
    public float ragdollSupressForcesTimer;
    public Vector3 ragdollSupressMaxForces;
    public bool ragdollForcesConstrain;
    public bool supressRagdollState;

    public bool enableAirMod;
    public Vector2 airVelocityMod;
    public float airVelocityYModPreDelay;
    public float airVelocityYModAccelTime;
    public float airVelocityXModFactor;
    public float airVelocityMaxXMod;

    public ActionMarkerType scoreEffectLeague;
    public ActionMarkerType scoreEffectArcade;
    public ActionMarkerType scoreEffectTournament;
    public Expression[] onBargeExpressions = [];
    public float bargeExpressionTime;
    public Expression[] onKickExpressions = [];
    public float kickExpressionTime;

    public bool characterEngagement;
    public bool engageAutomatically;
    public bool engageOnTackle;
    public float minEnergyToEngage = 1;
    public float minDistanceToEngage = 1;
    public bool scaleEnergyLossByEnemyStrength;

    public float ballUpwardNoiseWhenTackled = 0.2f;
    public float ballFumbleRandomChance;
    public bool ballFumbleWithBallVelocity;
    public float ballFumbleVelocityMin;
    public float ballFumbleVelocityChance;
    public float ballFumbleRocketModeChance;

    public bool ballRicochet;
    public bool ballRicochetOwnTeam;
    public bool ballRicochetOwnTeamOnlyFacingAway;
    public float ballRicochetTriggerXVelocity;
    public float ballRicochetChanceChangeTimer;
    public float ballRicochetChanceFirst;
    public float ballRicochetChanceSecond;
    public float ballRicochetChanceRocket;
    public Vector2 ricochetMinMaxVelocity;
    public bool ricochetShallowDeepSystem;
    public float ricochetShallowDeepYVelocityCutoff;
    public Vector2 ricochetShallowPositionRange;
    public Vector2 ricochetShallowAngleRange;
    public float ricochetShallowSpin;
    public Vector2 ricochetDeepPositionRange;
    public Vector2 ricochetDeepAngleRange;
    public float ricochetDeepSpin;

    public float rocketPassAngle;
    public bool rocketAccuratePassing;
    public float rocketMinDistanceForAccuratePassing;
    public Vector2 rocketOverpowerXVelocityRange = new(5, 10);
    public Vector2 rocketOverpowerYVelocityRange = new(-10, 60);

    public bool applyStaminaAndJumpRecharge;
    public float startingBodyDrag;
    public float massGainPerMinute;
    public float dragGainPerMinute;
    public bool useEnergySystem;
    public float energyChargeDelay;
    public float energyRechargeRate;
    public bool scaleEnergyRechargeByStamina;
    public bool scaleEnergyLossByStats;
    public float minimumEnergyLoss;
    public float energyLossFromRunBall;
    public float energyLossFromJump;
    public float energyLossFromTackle;
    public float energyLossFromBarge;
    public float energyLossFromBeingTackled;
    public float energyLossFromBeingBarged;
    public float energyLossFromThrow;
    public float energyLossFromKick;
    public float energyLossFromDive;
    public float energyLossFromBeingEngaged = 0.1f;
    public bool energyScalesRunSpeed;
    public float energyRunScaleFactor;
    public bool energyScalesJumpForce;
    public float energyJumpScaleFactor;
    public bool energyScalesTackleForce;
    public float energyTackleScaleFactor;
    public bool energyScalesDiveForce;
    public float energyDiveScaleFactor;
    public bool energyScalesThrowForce;
    public float energyThrowScaleFactor;
    public bool energyScalesKickForce;
    public float energyKickScaleFactor;
    public float energyMaxToKeepBall;
    public bool showEnergyBarForAll;
    public bool showEnergyBarForControlling;

    public Vector2 minMaxChargePerAction;
    public int filledSegmentsForThrow;
    public int filledSegmentsForKick;
    public bool useArmBallDetection = true;
    public float ballDetectionArmTargetRadius = 2;
    public float ballDetectionArmLerpSped = 0.1f;
    public float ballDetectionHeightCrossover = 2;
    public float ballDetectionLowRadius = 2;
    public float ballDetectionHighRadius = 5;
    public bool useHeadBallDetectionAlways;
    public bool useHeadBallDetectionCatching;
    public float ballDetectionHeadRadius = 2;
    public bool ballDetectionFlipHead;
    public float ballDetectionHeadCloseXRange = 3;
    public float ballDetectionHeadMinBallAngleAtCloseXRange = 45;
    public float ballDetectionHeadMinAngle = 15;
    public float ballDetectionHeadMaxAngle = 45;
    public float ballDetectionHeadLerpSpeed = 0.1f;
    public bool ballDetectionHeadUseTimer = true;
    public Vector2 ballDetectionHeadTime = new(0.5f, 3.5f);

    public float maxMoveSpeed;
    public float minMoveSpeed;
    public float accelerationForce;
    public float runUpwardImpulse;
    public float runUpwardImpulseInterval;
    public float runAnimationSpeedMultiplier = 0.3f;
    public float runAnimationSpeedMultiplierWithBall = 0.4f;
    public float bargeForce;
    public float bargeUpwardVector;
    public float bargeCoolDownTime = 0.5f;
    public float beingBargedFumbleChance = 0.2f;
    public Vector2 beingBargedForce;
    public float runMultiplierWithBall = 0.8f;
    public float chargingRunSpeedMultiplier = 0.2f;
    public float distanceToBlockEnemy = 4;
    public bool controlYVelocityOnLanding;
    public float maximumYVelocityOnLanding;

    public float hopChance;
    public float stumbleChance;
    public float hopForce;
    public float stumbleHopTime;
    public float stumbleHopMinInterval;
    public float virtualBodyMass;
    public float jumpForce = 70;
    public float jumpMagnitudeLoss = 0.2f;
    public float jumpMagnitudeRechargeRate = 0.2f;
    public float jumpMagnitudeForceRechargeTimer = 2;
    public JumpLandingMethod jumpLandingMethod;
    public bool jumpLandingNotRunning;
    public bool jumpLandingRunning;
    public float jumpLandingXVelocityCutoff = 0.1f;
    public float jumpLandinBodyPosLerpTime = 0.5f;
    public float jumpLandinBodyPosLerpDistance = 0.1f;
    public bool variableJumpSystem;
    public float variableJumpForce;
    public float variableJumpMaxHoldTime;
    public float variableJumpTaper = 0.2f;
    public bool jumpFlipping = true;
    public float minJumpFlipHeight = 0.4f;
    public bool flipHeadHitKnockout = true;
    public int flipHeadHitKnockoutStrength = 10;

    public float tackleForce;
    public float tackleUpwardVector;
    public float tackleStandUpDelay = 1;
    public float beingTackledStandUpDelay = 2;
    public float ForceStandUpDelay = 4;
    public Vector2 tackleKnockAwayForceMinMax = new(2, 4);
    public Vector2 tackleVelocityModifier = new(30, 70);
    public bool supressTackleForces;
    public float tacklerStopForceMin = 0.1f;
    public float tacklerStopForceMax = 0.4f;
    public Vector2 tacklerMinVelocity = new(0.5f, 0);
    public float tackleHoldChance = 0.5f;
    public float minXVelocityForHold = 2;
    public TackleForceMode tackleForceMode;
    public TackleForceMethod tackleForceMethod;
    public float tackleForceTransferMultiplier;
    public bool tackleForceOnPeg = true;
    public bool tackleForceOnRBs;
    public float tackleHoldTime = 0.8f;
    public float tackleHoldBothArmChance = 0.8f;
    public float tackleHoldJointBreakForce = 5;
    public float tackleHoldJointBreakTorque = 2;
    public float tackleKickForceMultiplier = 1.3f;
    public bool tackleRotation;
    public float tackleRotationalForce;
    public float tackleRotationalLiftForce;
    public float tackledForceMultiplier = 2;
    public float tackledRotationPerSecond = 270;
    public bool tackleSliding;
    public Vector2 tackleSlideMinMaxBodyAngle = new(80, 120);
    public Vector2 tackleSlideForceMinMax = new(10, 20);
    public float tackleFrictionMod = -0.5f;
    public float tackleFrictionRestorePerFrame = 0.01f;
    public bool tackleSlideRemoveBounce = true;
    public bool tackleSlideRemoveYVelocity = true;
    public bool beingTackledSlide;
    public float beingTackledFrictionMod = -0.5f;
    public bool tackleSlideDebris = true;
    public int tackleSlideDebrisRateOverDistance = 10;

    public bool diveEnabled;
    public float diveForce;
    public float diveUpwardVector;
    public float diveStandUpDelay = 2;
    public float diveForceStandUpDelay = 3;
    public bool blockWithBall = true;
    public bool blockJostling = true;
    public Vector2 jostleForce = new(1, 1);
    public Vector2 jostleRagdollForce = new(1, 0);
    public float jostleTime = 1;
    public float delayActionDuration;

    public float throwForce;
    public float quickThrowForce;
    public float quickThrowAngle;
    public float quickThrowDistance;
    public float quickThrowTapDuration = 0.4f;
    public float quickThrowHeightCutoff = 2;
    public float quickThrowHeightYVelocityCompensation = 5;
    public float reversedQuickThrowAngleModifier = 20;
    public float quickThrowMovementVelocityCompensationMultiplier = 0.5f;
    public float chargeRate;
    public float chargeWalkBackwardSpdMultiplier = 0.5f;
    public float cancelChargeForceRange = 5;
    public bool receiveMode;
    public float receiverRunTime = 2;
    public QuickThrowMechanic quickThrowMechanic;
    public QuickThrowMethod quickThrowMethod;

    public PuntMethod puntMethod;
    public float puntMinDistance;
    public float puntMaxDistance;
    public float puntMinForce;
    public float puntMaxForce;
    public float puntMinAngle;
    public float puntMaxAngle;
    public float puntChargeSpeed;

    public bool showThrowGauge = true;
    public bool showCharacterThrowMeter = true;
    public bool throwMeterTargetMarker = true;
    public bool flashThrowMeterOnTargets = true;
    public Color throwMeterFlashColor;
    public bool lerpThrowMeterColor = true;
    public Color throwMeterMinColor;
    public Color throwMeterTargetColor;
    public Color throwMeterMaxColor;
    public float oriChargeRateAngle;

    public float HelmetWeight = 0.1f;

    public enum AIMethod { ScriptedLogic = 0, BehaviourTree = 1 }
    public enum PuntMethod { TargetDistance = 0, TargetForce = 1 }
    public enum CharacterSpawnMethod { Instantiation = 0, Pooling = 1 }
    public enum JumpLandingMethod { Disabled = 0, Animated = 1, BodyPosLerp = 2 }
    public enum PoolResetMethod { Never = 0, OnScore = 1, OnPlayerDown = 2 }
    public enum TackleForceMode { PreRagdoll = 0, Force = 1, PositionalForce = 2 }
    public enum TackleForceMethod { Simulated = 0, Transferred = 1 }
    public enum QuickThrowMechanic { Animate = 0, QuickRelease = 1 }
    public enum QuickThrowMethod { ThrowAngle = 0, TargetAngle = 1 }
    public enum AlternateAnimationSelectionMethod { Default = 0, RandomizeAtStart = 1, RandomizeEachAction = 2 }
    public enum ScoreEffects { None = 0, LaunchCoin = 1, LaunchTrophy = 2 }
    public enum ScoreCameraEffectsMethod { TouchdownCamera = 0, ScoreCameraEffects = 1 }
    public enum Rate { r30Hz = 0, r60Hz = 1, r75Hz = 2, r120Hz = 3 }

    public sealed class DeviceOverrides
    {
        public Rate frameRate;
        public Rate physicsRate;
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
