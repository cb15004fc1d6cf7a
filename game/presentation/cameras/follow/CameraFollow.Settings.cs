namespace FumbleStar;

/// <remarks>
/// Settings. For matches they are in content/settings/cameras/follow.json. A Vector2 holds a minimum and a maximum.
/// Angles are in degrees, times in match seconds. Slow motion doesn't slow down the camera. The view that the user chooses overwrites some
/// settings, see <see cref="CameraModeController.CameraMode"/>.
/// </remarks>
public sealed partial class CameraFollow
{
    // --- Position ---

    public bool allowPositionChange = true;
    public Vector2 moveZoneX, moveZoneY, moveZoneZ; // limits of the camera's position
    public float maxMoveZoneXReduction;             // distance by which both ends of moveZoneX move inwards for a distant camera
    public float moveZoneXReductionMaxZ;            // camera distance (Z) at which moveZoneX is narrowed fully; less for a nearer camera
    // Position on an axis on which the camera doesn't follow its target. The offset of the view that the user has chosen is added.
    public float xPositionModifier, yPositionModifier, zPositionModifier;
    public bool clampX, clampY, clampZ;             // true if the camera doesn't follow its target on this axis
    public bool clampMovement;                      // true if the camera stays at clampedPosition
    public Vector3 clampedPosition;
    public float kickoffLerpSpeedIncrease;          // added to the lerp speed while a kicked ball flies
    public float kickoffLerpSpeedIncreaseTime;      // seconds after a kick until kickoffLerpSpeedIncrease is fully added
    public float throwLerpSpeedIncrease;            // added to the lerp speed while a thrown ball flies
    public float throwLerpSpeedIncreaseTime;        // seconds after a throw until throwLerpSpeedIncrease is fully added
    public float parallelCheckTolerance = 2;        // largest difference in X to the target at which parallelToTarget is true
    public float steadiness;                        // seconds over which the camera's movement is smoothed
    public List<CameraModeSettings?> cameraSettings = []; // settings by CameraMode; a mode without settings uses the first ones

    // --- The ends of the stadium ---

    public Vector3 leftPositionLimit, rightPositionLimit; // world positions of the left and the right end of the stadium
    public bool useDynamicViewportLimits;           // the camera stops where an end of the stadium comes into view, else at fixed limits

    // --- The shape of the screen ---

    public float minWideScreenRatio = 1.5f, minSuperWideScreenRatio = 1.75f; // smallest width / height of wide and of very wide screens
    public float nonWideScreenZMod;                 // added to the camera's Z on narrow screens

    // --- Rotation ---

    public bool allowRotationChange = true;         // turns towards the target; else only BallTilt and ActionPan turn the camera
    public float maxRotationAngle = 5;              // if the angle to the target is larger, the camera looks straight ahead
    public Vector3 lookAtOffset;                    // vector from the target to the point to look at

    // --- Tilting up after a high ball ---

    public bool useBallOffScreenAngleOffset;
    public bool ballOffScreenAboveYPos;             // starts the tilt when the ball rises above ballOffScreenStartingYPos
    public float ballOffScreenStartingYPos;
    public float ballOffScreenRisingReferenceMaxYPos = 5; // units that the ball rises until the camera looks up fully
    public float ballOffScreenRisingMaxAngleOffset;       // greatest tilt, in degrees, with which the camera looks up at a high ball
    public float ballOffScreenFallingReturnTime = 3;      // seconds in which the camera stops looking up when the ball falls

    // --- Panning towards the action ---
    // A pan depends on a value: how long a throw is charged, the carrier's speed, or the distance of a loose ball. Its angle in degrees is
    // this value * the "max" setting of the value / maxDynamicYRotation.

    public bool useDynamicRotation;
    public float maxDynamicYRotation;
    public bool rotateOnThrowCharge;                // pans farther the longer a throw is charged
    public float maxThrowChargeRotation;
    public bool rotateOnBallOwnerVelocity;          // pans farther the faster the carrier runs
    public float maxBallOwnerVelocityForRotation;
    public bool rotateOnBallDist;                   // pans farther the more distant a loose ball is from the camera
    public float maxBallDistForRotation;
    public float yRotationOffsetReturnRate = 0.05f; // degrees per step by which the camera turns back from the right if no rule applies

    // --- Field of view ---

    public bool allowFOVChange = true;
    public float defaultFOV, returningLerpTime;
    public float kickoffMaxFOV, kickoffLerpTime;
    public float throwingMaxFOV, throwingLerpTime;
    public float runningMaxFOV, runningLerpTime;
    public float disableThrowingFOVWhenZModLessThan = -10; // at this Z offset or farther away, throws don't widen the view

    // --- Scripted motions ---

    public bool useMatchStartMotion;                // true for a sweep before the match; overwritten by the level's settings
    public float matchStartHoldTime, matchStartMotionTime;
    public List<GameType> matchStartMotionGameTypes = []; // game types with a camera sweep before the match
    public bool useScoreMotions;
    public List<CameraMotion> scoreMotions = [];    // one is picked at random after a score
}
