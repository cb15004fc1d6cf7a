namespace Orvane.Character;

/// <summary>
/// Settings for how all characters move, tackle, throw and fall. Values in content/settings/character.json replace the defaults given here.
/// Distances are in units of the field, times in seconds of the match, speeds in units a second; vectors point right and up.
/// Fields marked as unused have no effect.
/// </summary>
public sealed class OVCharacterSettings
{
    // --- Moving ---

    public Vector2 movementZone;                            // least and greatest x at which characters run
    public bool enableSkid = true;                          // characters slide a little when they stop running
    public float minXVelocityToSkid = 0.1f;                 // least speed at which characters slide when they stop running
    public bool enableHopOverObstacles = true;              // characters hop over others who lie in their way
    public float minTimeBetweenHop = 0.5f;                  // seconds between two hops
    public float hopChance = 0.5f;                          // chance of a hop when a fallen character is in the way, 0 to 1
    public bool animateChangeDirection = true;              // a turn at speed has an animation
    public float minXVelocityToAnimateChangeDirection = 0.1f; // least speed for the turn animation
    public float animationJumpForce;                        // upward impulse when an animation clip has the event "Jump"
    public float holdingAttachableSpeedReduction = 0.1f;    // share of acceleration and top speed that is lost while carrying the ball
    public bool useVelocityThrottle;                        // limits the velocity of characters to velocityThrottle along each axis
    public Vector3 velocityThrottle;
    public Vector3 ragdollVelocityTransferThrottle;         // greatest velocity that a character keeps when it falls

    // --- Passes ---
    // While a character charges a long throw, one teammate runs to receive it and another one blocks.

    public bool useReceiveRunning;
    public float maxReceiveRunningTime;                     // greatest number of seconds for which a teammate runs to receive a pass
    public float receiveRunningMinDistanceToGoal;           // distance to the opponents' end zone at which the receiver stops
    public bool useBlocking;
    public float maxReceiveBlockingTime;                    // greatest number of seconds for which a teammate blocks opponents
    public bool raiseArmWhenReceiveRunning;
    public bool faceBallWhenReceiveRunning;

    // --- Jumping ---

    public float jumpForceCooldownPercent;                  // percentage by which a jump is weaker if it quickly follows another one
    public float jumpForceCooldownRestoreTime;              // seconds until jumps have their full force again

    // --- Bounds and gravity ---

    public bool repositionIfOutOfBounds;                    // characters outside the bounds return to their last position inside
    public Vector2 xMovementBounds;                         // lowest and highest x that characters may have
    public Vector2 yMovementBounds;                         // lowest and highest y that characters may have
    public bool applyButtonStatesOnActionFinished;          // keys that were held during an action take effect after it
    public bool simulateGravity;                            // gravityOnGround and its variants act in addition to the world's gravity
    public Vector3 gravityOnGround;                         // force on standing characters
    public Vector3 gravityOffGround;                        // force on characters in the air
    public Vector3 ragdollGravityOnGround;                  // force on fallen characters that touch the ground
    public Vector3 ragdollGravityOffGround;                 // force on falling characters that touch nothing

    // --- Getting up ---

    public float ragdollStandingUpTime;                     // seconds from the start of getting up until the character can act
    public float tacklerStandingUpTime;                     // seconds that a tackler lies
    public float tackledStandingUpTime;                     // seconds that a tackled character lies
    public float standingUpProtectionTime;                  // seconds after getting up in which no tackle brings a character down
    public bool useAIStandUpTimeReduction;                  // the computer's characters may get up earlier
    public float forceStandUpTime = 2;                      // seconds on the ground after which characters get up even if limbs move
    public float maxStandingUpAnchorVelocityMagnitude = 0.01f; // greatest speed at which a fallen character gets up
    public float maxStandingUpRagdollBodyVelocityMagnitude = 0.01f; // greatest average speed of the limbs for getting up
    public bool resetRigidbodyPositionsOnStanding;          // the limbs move back to their joints when a character gets up
    public bool resetRigidbodyRotationsOnStanding;          // unused
    public bool transferAnchorVelocityToRagdoll;            // characters keep their velocity when they fall
    public bool ragdollGroundSlide;                         // characters that hit the ground fast slide on
    public float ragdollMinVelocityForSlide;                // least speed at which a fallen character slides on
    public Vector3 ragdollSlideMinVelocity;                 // least impulse that a fallen character gets to slide on
    public Vector3 ragdollSlideMaxVelocity;                 // greatest impulse that a fallen character gets to slide on
    public float ragdollMassIncrease;                       // mass that a fallen character gains in ragdollMassIncreaseTime
    public float ragdollMassIncreaseTime;                   // seconds in which a fallen character gains ragdollMassIncrease
    public bool delayKinematicToggleWhenStanding;           // characters that get up can't be pushed at first
    public float delayKinematicToggleWhenStandingDuration;  // seconds for which a character that gets up can't be pushed

    // --- Tackles ---

    public bool enableCollisions = true;
    public bool collisionSetsRagdollState = true;           // unused
    public bool collisionTacklesOtherPlayer = true;         // characters fall when they are hit
    public bool enableHolding;                              // tacklers may hold on to the opponent whom they hit
    public float holdChance;                                // chance that a tackler holds on to an opponent, 0 to 1
    public float holdBreakForce;                            // force that breaks the tackler's grip
    public float holdBreakTorque;                           // torque that breaks the tackler's grip
    public bool adjustArmRendererLayersWhenHolding;         // the tackler's far arm is drawn behind the held opponent
    public float minXVelocityForHolding;                    // least speed at which a tackler holds on to an opponent
    public float minColliderDistanceForHolding;             // a hand holds on only if it is farther than this from the point of contact
    public Vector2 minMaxHoldTime;                          // least and greatest seconds for which a tackler holds on
    public float collisionRagdollVelocityMultiplier;        // share of the tackler's velocity that the falling opponent gets
    public bool setTacklerVelocityOnCollision;              // after a hit, the tackler gets the same velocity as the opponent

    // --- Carrying ---

    public bool allowAttachment;
    public PlayerState[] allowAttachmentInStates = [];      // states in which something can be caught
    public string[] attachableTags = [];                    // tags of objects that can be carried
    public string[] throwableAttachableTags = [];           // tags of objects that can be thrown
    public string[] kickableAttachableTags = [];            // tags of objects that can be kicked
    public PlayerState[] forceDropAttachablesInStates = []; // states in which a character drops everything that it holds
    public Vector3 dropVelocityMin;                         // least velocity of dropped objects
    public Vector3 dropVelocityMax;                         // greatest velocity of dropped objects
    public OVAttachableRicochetSettings? defaultRicochetSettings; // unused
    public OVAttachableRicochetSettings[] ricochetSettings = []; // rules for fumbles; the last one that applies counts
    public Vector3 maxRicochetVelocity;                     // greatest velocity of a fumbled ball, before it is halved

    // --- Looking at the ball ---

    public bool lookAtAttachables;                          // characters turn their heads to the ball
    public bool lookAtAttachableAlways;                     // characters look at any ball that is near
    public bool lookAtAttachableWhenCatching;               // characters look at a ball that their hands reach for
    public float lookAtAttachableRadius = 2;                // greatest distance along the field at which characters look at the ball
    public bool lookAtAttachableFlipHead;                   // unused
    public float lookAtAttachableCloseXRange = 3;           // distance within which team 2 doesn't look up at a ball high overhead
    public float lookAtAttachableMinBallAngleAtCloseXRange = 45; // elevation from which a near ball is high overhead, in degrees
    public float lookAtAttachableMinNeckAngle = 15;         // least upward turn of the head, in degrees
    public float lookAtAttachableMaxNeckAngle = 45;         // greatest upward turn of the head, in degrees
    public float lookAtAttachableLerpSpeed = 0.1f;          // share of the remaining angle that the head turns in 1/60 second
    public bool lookAtAttachableUseTimer = true;            // characters look at the ball and ahead in turn
    public Vector2 lookAtAttachableTime = new(0.5f, 3.5f);  // least and greatest seconds of looking at the ball or ahead
    public bool reachForOverheadAttachable;                 // characters raise an arm for a ball overhead
    public bool jumpForOverheadAttachable;                  // characters jump a little for a ball overhead
    public float jumpForOverheadAttachableForce;            // impulse of a jump for a ball overhead

    // --- Throwing ---

    public float releaseVelocityMultiplier = 1;             // factor for the speed of every throw
    public bool scaleMaxVelocityByControlStat;              // the greatest speed of a throw depends on the player's ball control
    public Vector3 minimumMaxVelocity;                      // lowest top speed of a throw, for players with little ball control
    public OVCharacterReleaseVelocity[] releaseVelocities = []; // velocities of thrown and kicked balls, by name
    public Vector3 throwReleasePoint;                       // release point relative to the body's middle, when facing right
    public float throwReactionTime;                         // seconds after a throw in which opponents can't catch
    public bool allowOvercharge;                            // a throw that is charged for too long gets extra velocity
    public float startOverchargeAtChargeTime;               // seconds of charging after which a throw gets extra velocity
    public float overchargeTime;                            // seconds from the start of overcharging until its full effect
    public Vector3 overchargeVelocity;                      // greatest extra velocity of a throw that is charged for too long
    public bool overchargeInverseYVelocity;                 // the vertical part of overchargeVelocity is subtracted, for a flatter throw
    public bool overchargeFireEffect;                       // an overcharged ball glows
    public float overchargeFireAmount;                      // strength of the glow at full overcharging

    // --- Effects ---

    public bool enableDebrisParticles;                      // boots throw up turf
    public bool debrisRequiresOnGround;                     // unused
    public int debrisRateOverDistance;                      // pieces of turf that a running character throws up per unit of distance
    public int changeDirectionEmitDebrisParticles;          // pieces of turf that the boots throw up at a turn
    public int landingEmitDebrisParticles;                  // pieces of turf that the boots throw up at a landing
    public bool useJumpTrail;                               // jumps leave a trail
    public float jumpTrailTime;                             // seconds that the trail lasts
    public bool enableFidgeting;                            // standing characters fidget
    public Vector2 idleFidgetIntervalMinMax;                // least and greatest seconds between two fidgets
    public bool usePreKickoffAnimation;                     // characters hop from foot to foot before a kick-off
    public float preKickoffAnimationDelay;                  // seconds until the hopping begins

    // --- Pushing contests ---
    // Two characters that run into each other push until one gives way.

    public bool allowEngagement;
    public float engagementRange;                           // radius of the zone in which a character can be pushed
    public float engagementChance;                          // chance of a pushing contest when two characters meet, 0 to 1
    public float engagementMaxBallRange;                    // greatest distance to the ball, along the field, for a pushing contest
    public PlayerState[] allowEngagementInStates = [];
    public PlayerState engagementPushingState;              // state of the stronger character in a pushing contest
    public PlayerState engagementBeingPushedState;          // state of the weaker character in a pushing contest
    public bool faceTowardsEngagedCharacter;
    public bool engagementDynamicArms;                      // the arms sway while pushing
    public float dynamicArmMovement;                        // angle by which the arms sway while pushing, in degrees
    public bool onlyEngageEnemies;
    public bool onlyEngageFacingEnemies;                    // only characters that face each other push
    public bool allowMultipleEngagements;                   // several characters may push the same one
    public float engagementSpeedReduction;                  // share of acceleration and top speed that is lost while pushing
    public Vector2 maxEngagementTimeRange;                  // least and greatest seconds of a pushing contest
    public bool temporarilyPreventReEngagement;             // characters can't push again right after a pushing contest
    public float preventReEngagementDuration;               // seconds after a pushing contest in which a character can't push
    public bool engagementBump;                             // a pushing contest begins with a bump
    public float engagementBumpVelocity;                    // greatest speed of the bump at the start of a pushing contest
    public bool adjustArmSortingOrders;                     // the pusher's far arm is drawn behind the other character
    public bool engagementMovement;                         // the stronger character pushes the other one back
    public float maxEngagementVelocity;                     // pushing speed for an advantage of 100 in strength
    public bool allowEngagementJump;                        // characters may leave a pushing contest by jumping
    public bool engagementJumpChangeDirection;              // characters who jump out of a pushing contest turn round
    public bool allowBarging;                               // characters may bump opponents with the shoulder in passing
    public float bargingChance;                             // chance of a shoulder bump when two characters meet, 0 to 1
    public PlayerState[] allowBargingInStates = [];
    public string bargingAnimationTrigger = "";

    // --- Effects of a player's stats ---
    // Values whose names begin with "max" are for a stat of 100. A stat of 0 has no effect.

    public bool useStrength;
    public float maxStandupTimeReduction;                   // seconds by which a strength of 100 shortens the time on the ground
    public bool useSpeed;
    public float maxVelocityIncrease;                       // amount that a speed stat of 100 adds to the top speed
    public bool useAgility;
    public float maxActionForceIncreasePercent;             // percentage that an agility of 100 adds to the force of jumps and dives
    public bool useControl;
    public float maxThrowSpeedIncrease;                     // speed that a ball control of 100 adds to a throw per second of charging
    public bool useCatching;
    public float maxFumbleChanceIncrease;                   // amount by which a ball control of 100 lowers the chance of a fumble
    public bool useStamina;
    public float defaultMassGainPerMinute;                  // mass that characters gain in a minute of the match, as they get tired
    public float maxMassGainReduction;                      // amount by which a stamina of 100 lowers the mass gain per minute
    public float defaultDragGainPerMinute;                  // drag that characters gain in a minute of the match, as they get tired
    public float maxDragGainReduction;                      // amount by which a stamina of 100 lowers the drag gain per minute

    public bool showControlGraphics;                        // the colliders are outlined, for tuning
}

/// <summary>Velocity of a ball that is thrown or kicked from the hand.</summary>
public sealed class OVCharacterReleaseVelocity
{
    public string name = "";
    public Vector3 currentVelocity; // velocity that a throw has reached while it is charged
    public Vector3 fixedVelocity;   // velocity of a throw that isn't charged; zero for throws that are charged
    public Vector3 minVelocity;     // velocity of a throw when the player begins to charge it
    public Vector3 maxVelocity;     // greatest velocity that a throw can reach by charging
    public Vector3 chargePerSecond; // velocity that a throw gains per second of charging
}

/// <summary>
/// Rule for fumbles. A ball bounces off the character that tries to catch it if all conditions of a rule hold. The ball gets half of the
/// velocity that the rule determines.
/// </summary>
public sealed class OVAttachableRicochetSettings
{
    public enum FumbleForceMode
    {
        /// <summary>The ball's velocity is random within a range.</summary>
        MinMaxVelocity = 0,

        /// <summary>The velocity is calculated for a random distance and a random launch angle.</summary>
        DistanceAndAngle = 1,
    }

    public string name = "";
    public string attachableTag = "";           // tag of the objects to which the rule applies
    public Vector3 attachableVelocityMin;       // least speed of the ball along each axis for a fumble
    public Vector3 characterVelocityMin;        // least speed of the character along each axis for a fumble
    public bool ballInEnemyRocketThrow;         // true if the rule applies only to flaming balls from an opponent's rocket throw
    public float ricochetDistanceFromThrowerMax; // fumbles happen only within this distance of the thrower; 0 for any distance
    public float probability;                   // chance of a fumble if the other conditions hold, 0 to 1
    public FumbleForceMode fumbleForceMode;
    public Vector3 ricochetVelocityMin;         // in the mode MinMaxVelocity: least velocity for the ball
    public Vector3 ricochetVelocityMax;         // in the mode MinMaxVelocity: greatest velocity for the ball
    public Vector2 ricochetDistanceMinMax;      // in the mode DistanceAndAngle: least and greatest distance that the ball should fly
    public Vector2 ricochetAngleMinMax;         // in the mode DistanceAndAngle: least and greatest launch angle, in degrees
    public Vector2 ricochetSpinMinMax;          // least and greatest spin, in degrees per physics step
    public float ricochetPreventCatchTimer;     // seconds after a fumble in which the ball can't be caught
    public ActionMarkerType spawnFumblePrefab;  // marker that is shown where the ball bounced off
}
