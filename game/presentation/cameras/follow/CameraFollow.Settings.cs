namespace FumbleStar;

/// <remarks>
/// How it is tuned: for matches in content/settings/cameras/follow.json. Pairs are the least and the greatest value; times are seconds of
/// the match, angles degrees. What <see cref="CameraModeController.CameraMode"/> names too is set by the player's choice of a view.
/// </remarks>
public sealed partial class CameraFollow
{
    // --- Where it goes ---

    public bool allowPositionChange = true;
    public Vector2 moveZoneX, moveZoneY, moveZoneZ; // where it follows its target
    public float maxMoveZoneXReduction;             // how much narrower the first of them is at both ends for a view from far away
    public float moveZoneXReductionMaxZ;            // how far away that is
    public float xPositionModifier, yPositionModifier, zPositionModifier; // where it stands as long as it does not follow
    public bool clampX, clampY, clampZ;             // does not follow this way
    public bool clampMovement;                      // does not follow at all: stands at clampedPosition
    public Vector3 clampedPosition;
    public float kickoffLerpSpeedIncrease;          // how much more eagerly it follows a kicked ball
    public float kickoffLerpSpeedIncreaseTime;      // until it does so fully
    public float parallelCheckTolerance = 2;        // how near it counts as level with its target
    public float steadiness;                        // how long it takes to get up to speed: the weight of the camera
    public List<CameraModeSettings?> cameraSettings = []; // for each mode; where one is missing, the first

    // --- The ends of the stadium ---

    public Vector3 leftPositionLimit, rightPositionLimit; // points that mark them
    public bool useDynamicViewportLimits;           // stops when it sees one of them; else at leftLimitPosition and rightLimitPosition

    // --- The shape of the screen ---

    public float minWideScreenRatio = 1.5f, minSuperWideScreenRatio = 1.75f; // width for a height of 1
    public float nonWideScreenZMod;                 // how much farther away it stands before a narrow one

    // --- Where it looks ---

    public bool allowRotationChange = true;         // turns after the action; else it only tilts and leans as told below
    public float maxRotationAngle = 5;              // no farther than this
    public Vector3 lookAtOffset;                    // from its target to the point that it looks at

    // --- Looking up after a high ball ---

    public bool useBallOffScreenAngleOffset;
    public bool ballOffScreenAboveYPos;             // begins at the next height; else only when somebody says that the ball has gone
    public float ballOffScreenStartingYPos;
    public float ballOffScreenRisingReferenceMaxYPos = 5; // so far above it looks up by
    public float ballOffScreenRisingMaxAngleOffset;       // this angle
    public float ballOffScreenFallingReturnTime = 3;      // to look level again

    // --- Leaning towards the action ---
    // How far is the second number of each pair of rules, divided by maxDynamicYRotation, for each unit of what it leans after.

    public bool useDynamicRotation;
    public float maxDynamicYRotation;
    public bool rotateOnThrowCharge;                // after how long a throw has been charged
    public float maxThrowChargeRotation;
    public bool rotateOnBallOwnerVelocity;          // after the carrier's speed
    public float maxBallOwnerVelocityForRotation;
    public bool rotateOnBallDist;                   // after the distance of a loose ball
    public float maxBallDistForRotation;
    public float yRotationOffsetReturnRate = 0.05f; // how much of a lean to the right it gives up in each step when nothing asks for it

    // --- How much it takes in ---

    public bool allowFOVChange = true;
    public float defaultFOV, returningLerpTime;
    public float kickoffMaxFOV, kickoffLerpTime;
    public float throwingMaxFOV, throwingLerpTime;
    public float runningMaxFOV, runningLerpTime;
    public float disableThrowingFOVWhenZModLessThan = -10; // views from farther away than this need none for throws

    // --- Movements of its own ---

    public bool useMatchStartMotion;                // taken from the level, as are the next two
    public float matchStartHoldTime, matchStartMotionTime;
    public List<GameType> matchStartMotionGameTypes = []; // where the match begins with a sweep
    public bool useScoreMotions;
    public List<CameraMotion> scoreMotions = [];    // one of them leads to whoever has scored
}
