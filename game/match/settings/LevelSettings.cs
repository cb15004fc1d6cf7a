namespace FumbleStar;

/// <summary>
/// Settings of a match. Settings files for all matches, for a stadium or for a kicking game replace the values given here. Distances are in
/// units of the field, times in seconds, angles in degrees.
/// </summary>
public sealed partial class LevelSettings
{
    // --- Time ---

    public float defaultTimescale = 1.4f; // time scale of normal play
    public float gameTimescale = 1;       // time scale now; set to defaultTimescale at the start of a match
    public float slowmoTimescale = 0.4f;  // time scale in slow motion

    // --- Simulated play while the user is away ---
    // If the user leaves the app during a match, the other team can go on playing and scoring.

    public bool usePlaySimulationOnAppPause;            // simulates play for the time that the user was away
    public float minSuspendTimeForPlaySimulation;       // shortest absence of the user for which play is simulated, in seconds
    public bool simulatedPlaySetRandomPositions;        // moves ball and characters to random places after simulated play
    public Vector2 simulatedPlayScoreTime;              // least and most seconds between team 2's simulated touchdowns
    public float simulatedPlayChanceOfPlayerRagdolling; // chance, 0 to 1, that a character lies on the ground when the user returns

    // --- What the screen shows in a match ---

    public bool showTeamNamesOnSpawn = true;            // shows the team names when the teams first line up
    public bool useTeamColorsForTeamNames = true;       // draws the names in the team's colours; otherwise white
    public bool drawHelmetWithTeamName = true;          // shows the team's helmet above its name
    public bool showScores;                             // shows the scoreboard during play
    public bool hideMiniScoresWhenBallMovesBehind;      // hides the scoreboard while the ball is behind it
    public bool hideMiniScoresOnScore;                  // hides the scoreboard during a celebration in leagues and championships
    public float showMiniScoresAfterSeconds = 4;        // real seconds after a kick-off until the scoreboard appears
    public GameType[] hidePauseButtonForGameTypes = []; // game types without a pause button
    public bool showConcedeButtonForFirstGame = true;   // shows a button for conceding in a new user's first match
    public bool showHomeButton = true;                  // shows the button that leads to the menu
    public bool showFieldGoalCounter = true;            // shows how many field goals the user's team has, after each one
    public float fieldGoalCounterShowDelay = 0.8f;      // seconds from a field goal until the number of field goals appears
    public float fieldGoalCounterShowTime = 3.2f;       // seconds for which the number of field goals is shown
    public bool showLevelEmblem;                        // shows the league's emblem before the first kick-off
    public GameType[] showLevelEmblemOnGameTypes = [];  // game types in which showLevelEmblem has an effect

    // --- Difficulty ---
    // Difficulty levels are indices of BehaviourSettings; 0 is the easiest.

    public DifficultyChangingMethod knockoutDifficultyChangingMethod; // how the difficulty level changes with each knockout opponent
    public int defaultKnockoutStartDifficultyLevel = 4;               // opponent's difficulty level, unless another setting gives one
    public int defaultFriendlyDifficultyLevel = 4;                    // difficulty level of the user's computer teammates
    // Newcomers meet easier opponents, depending on their lead: the number of league matches won minus those lost.
    public int newcomersMatches = 1;                                  // matches after which a user is no longer a newcomer
    public int newcomersFoothold = 1;                                 // wins minus losses from which opponents aren't extra easy any more
    public int newcomersClimb = 1;                                    // difficulty levels for each win of the lead above newcomersFoothold
    public int newcomersSpeedUp;                                      // speed points that extra easy opponents get for each win of the lead
    public float newcomersEase = 180;                                 // seconds of a match in which a newcomer's opponent is extra easy
    public int[] leagueRandomDifficultyLevels = [];                   // difficulty levels from which a league opponent's level is picked
    public int formForBetterKnockout = 1;                             // points of Stats.Form that add one difficulty level in knockout runs
    public int[] knockoutRandomDifficultyLevels = [];                 // difficulty levels from which a knockout opponent's level is picked
    public Dictionary<int, int> leagueTierDifficultyModifiers = [];   // difficulty levels added to league opponents, by league tier
    public float preventTeam2ControlSwitchAtStartTimer;               // seconds after a kick-off in which the roles of team 2 don't change
    public float team1AIMinTimeBetweenTackles;                        // seconds between team 1's tackles if there are no BehaviourSettings
    public float team2AIMinTimeBetweenTackles;                        // seconds between team 2's tackles if there are no BehaviourSettings

    // --- Dynamic roles ---
    // The characters of a team are ordered by their distance from the team's own end zone. Each place in this order has a role.
    // Zones are the least and greatest x for team 1, and mirrored for team 2.

    public bool dynamicRoles;          // false: each character keeps the role of its playing position, such as full-back
    public AIRole? dynamicPlayer1Role; // role of the character nearest to its own end zone
    public AIRole? dynamicPlayer2Role; // role of the middle one of the three characters
    public AIRole? dynamicPlayer3Role; // role of the character furthest forward
    public Vector2 dynamicZone0;       // least and greatest x of zone 0 for the roles, which is nearest to the team's own end zone
    public Vector2 dynamicZone1;
    public Vector2 dynamicZone2;
    public Vector2 dynamicZone3;
    public Vector2 dynamicZone4;
    public AIRole? fullBackRole;       // role of the full-back if dynamicRoles is false
    public AIRole? quarterBackRole;
    public AIRole? centerRole;
    public AIRole? offensiveGuardRole;
    public AIRole? wideReceiverRole;

    // --- Opponents that change their play ---
    // The computer's team can change its difficulty and its play style during a match.

    public bool useControlledBehaviour;                               // must be true for playStyleChangesOnNewTeam to have an effect
    public int[] availableDifficultySettings = [];                    // levels that are picked at random; if empty, the level never changes
    public bool modulateDifficulty;                                   // picks another difficulty level at intervals during the match
    public Vector2 difficultyModulationIntervalRange;                 // least and most seconds between two changes of the difficulty level
    public float mentalityUpdateInterval = 5;                         // seconds between two choices of offensive or defensive play
    public PlayStyleProbability[] playStyleProbabilities = [];        // play styles, and the chance of each
    public PlayStyleProbabilitySequence playStyleProbabilitySequence; // whether the play styles are tried in the given or in random order
    public bool playStyleChangesOnNewTeam;                            // picks a play style for each new knockout opponent
    public bool modulatePlayStyle;                                    // picks another play style at intervals during the match
    public Vector2 playStyleModulationIntervalRange;                  // least and most seconds between two changes of the play style
    public OpponentAI[] opponents = [];                               // line-ups of computer teams, each for some difficulty levels

    // --- Special moves, such as a drop kick ---

    public bool enableSpecials = true;                    // false: no special moves in the match
    public bool singleUseSpecials;                        // each special move can be used once per match
    public float specialRechargeTime;                     // seconds until a special move is ready again
    public float specialButtonDisplayTime;                // seconds until the buttons of the special moves disappear; 0 for never
    public bool enableAISpecials;                         // lets the computer use special moves, too
    public Vector2 aiSpecialIntervalTimeRange;            // least and most seconds between the computer's special moves
    public GameType[] aiSpecialsEnabledForGameTypes = []; // game types in which the computer uses special moves

    // --- Emotes ---

    public bool enableEmojiButtons = true;               // offers the user emotes after a score
    public bool enableSpeechBubbles = true;              // shows emotes in speech bubbles
    public GameType[] hideEmojiButtonsForGameTypes = []; // game types without emotes
    public bool enablePositiveEmojisOnScore = true;      // offers cheerful emotes after the user's team has scored
    public bool enableNegativeEmojisOnScore;             // offers gloomy emotes after the user's team has scored
    public bool enablePositiveEmojisOnConcede;           // offers cheerful emotes after the other team has scored
    public bool enableNegativeEmojisOnConcede = true;    // offers gloomy emotes after the other team has scored
    public int emojiButtonCount = 3;                     // number of emotes that are offered
    public float emojiButtonDisplayDelay = 1;            // seconds from the score until the emotes appear
    public float emojiButtonDisplayTime = 3;             // seconds until the emotes disappear
    public bool emojiButtonAI = true;                    // lets the computer answer the user's emotes
    public bool emojiAIChangeBehaviourOnScore;           // picks a new play style for the computer when it answers an emote

    // --- Zones of the five playing positions, from full-back to wide receiver, if dynamicRoles is false ---
    // Least and greatest x of each zone for team 1, mirrored for team 2.

    public Vector2 fullBackZone = new(-14, -12);
    public Vector2 quarterBackZone = new(-10, -3);
    public Vector2 centerZone = new(-3, -5);
    public Vector2 offensiveGuardZone = new(5, 10);
    public Vector2 wideReceiverZone = new(8, 12);

    // --- Cup matches ---

    public int tournamentFirstToPoints = 18; // points that win a cup match

    // --- Crowd and weather ---

    public int crowdFillPercentage = 100;                    // filled seats in percent
    public int knockoutStartingCrowdFill = 10;               // filled seats in percent at the first game of a knockout run
    public int knockoutAdvanceFill = 10;                     // filled seats that each beaten knockout opponent adds, in percent
    public Vector2 leagueCrowdFillLevelMinMax = new(5, 100); // least and most filled seats at a league match, in percent
    public float minTimeBetweenCrowdIncidents = 20;          // least seconds between two random sounds of the crowd
    public float maxTimeBetweenCrowdIncidents = 50;          // most seconds between two random sounds of the crowd
    public bool enableWeatherEffects;                        // switches rain and snow on
    public LevelWeatherSetting[] levelWeatherSettings = [];  // weather of each stadium

    // --- After a score ---

    public float goalPanelDisplayTime;              // seconds of the celebration of a match's first score
    public float goalPanelTimeLoss;                 // seconds by which each further celebration is shorter than the one before
    public float shortestGoalPanelDisplayTime;      // least seconds of a celebration
    public float allowSkipAfterTime;                // seconds after which a press can end the celebration
    public bool showBigScores;                      // shows the kick-off scoreboard
    public float showBigScoresAfterTime;            // seconds from a score to the kick-off scoreboard; 0 waits for the kick-off
    public MatchStatistic[] displayStatistics = []; // statistics that the goal panel and some result screens show
    public float statDisplayTime;                   // seconds for which the goal panel shows each statistic
    public bool randomStatSequence;                 // shows the scorer's statistics in random order
    public float lerpScoreTime;                     // seconds in which the scoreboard counts up to the new score
    public float scoreTouchdownCameraChance;        // chance of a close-up of the scorer after a touchdown, 0 to 1
    public bool useScoreboardCamera;                // shows a live picture of the blimp's scoreboard after a score

    // --- Camera ---

    public CameraFollowMethod followMethod;              // kind of camera that follows play
    public bool zoomBasedOnBallPosition;                 // zooms in while the ball is carried near an end zone
    public Vector2 zoomLeftRightBallPositions;           // x of the ball beyond which the camera zooms in, left and right
    public float cameraShakeMinDuration = 0.2f;          // least seconds of a camera shake
    public float cameraShakeMaxDuration = 0.3f;          // most seconds of a camera shake
    public float cameraShakeOnTackle = 0.25f;            // strength of the shake when the character with the ball is tackled
    public bool cameraShakeScaleTackleByStrength = true; // strong tacklers shake the camera harder
    public float cameraShakeOnBallGrab = 0.25f;          // strength of the shake when the ball is caught
    public float cameraShakeOnTouchdown = 0.25f;         // strength of the shake at a touchdown
    public float cameraShakeOnFieldGoal = 0.25f;         // strength of the shake at a field goal
    public float inAirXOffset = 4;                       // distance that the camera looks ahead of a flying ball
    public float possessionXOffset = 4;                  // distance that the camera looks ahead of a character with the ball
    public float xOffsetReturnRate = 0.01f;              // distance per physics step by which the look-ahead shrinks when it ends
    public bool useMatchStartMotion;                     // starts the match with a camera sweep over the field
    public float matchStartCameraHoldTime;               // seconds before the camera sweep begins
    public float matchStartCameraMotionTime;             // seconds of the camera sweep

    // --- Characters ---

    public float scaleMultiplier = 1;                    // scale of all characters
    public Vector2 movementZone = new(-16, 16);          // least and greatest x for characters
    public bool hittingPostsTackleCharactersWithoutBall; // a character without the ball falls when it hits the crossbar
    public bool hittingPostsTackleCharactersWithBall;    // a character with the ball falls when it hits the crossbar

    // --- Celebrations ---

    public CelebrationClipMethod celebrationClipMethod;                      // how the scorer's celebration is chosen
    public string[] globalCelebrationClips = [];                             // celebrations for GlobalRandom, all equally likely
    public CelebrationClipRandomProbability[] weightedCelebrationClips = []; // celebrations for WeightedRandom, with their weights

    // --- Glances over the shoulder ---

    public float headFlipEnemyBehindRange = 3; // characters glance back only at opponents further behind than this
    public float headFlipCheckMinTime = 2;     // least seconds between two decisions whether to glance back
    public float headFlipCheckMaxTime = 2;     // most seconds between two decisions whether to glance back
    public float headFlipChance = 0.5f;        // chance that the character glances back, 0 to 1
    public float headFlipGlanceTime = 0.5f;    // seconds that a glance over the shoulder lasts

    // --- Team colours ---

    public Color team1Color; // colour of team 1's markers
    public Color team2Color; // colour of team 2's markers

    // --- Facial expressions ---
    // At each event, one of the expressions is picked at random and shown for some seconds.

    public Expression[] onTackleExpressions = [];  // facial expressions of the tackler
    public float tackleExpressionTime;
    public Expression[] onTackledExpressions = []; // facial expressions of the tackled character
    public float tackledExpressionTime;
    public Expression[] onJumpExpressions = [];    // facial expressions of a character that jumps
    public float jumpExpressionTime;
    public Expression[] onThrowExpressions = [];   // facial expressions of the thrower
    public float throwExpressionTime;
    public Expression[] onScoreExpressions = [];   // facial expressions of the team that scores
    public float scoreExpressionTime;
    public Expression[] onConcedeExpressions = []; // facial expressions of the team that has conceded a score
    public float concedeExpressionTime;
    public Expression[] OnFumbleExpressions = [];  // facial expressions of a character that loses the ball
    public float fumbleExpressionTime;

    // --- The ball ---

    public float gravityMultiplier = 1;                    // gravity of the ball, relative to that of other objects
    public float ballHoldAngle;                            // angle of the ball in the hand of a character, in degrees
    public float ballGrabCoolDown = 0.5f;                  // seconds after a kick in which no character can catch the ball
    public Vector2 ballUpwardforceWhenTackled = new(3, 5); // range of the random factor for the speed of a ball or helmet lost in a tackle
    public float respawnBallWhenBelowY;                    // y below which a ball counts as fallen through the ground, and is replaced
    public bool flashCharacterOutlineOnBallGrab;           // flashes the outline of a character that catches the ball
    public Color flashCharacterOutlineColor;               // colour of the outline while it flashes after a catch
    public float flashCharacterOutlineTime;                // seconds for which the outline flashes after a catch

    // --- Rockets ---
    // Strong throws and kicks that leave a trail of fire. The first three settings are for LaunchArchRenderer, which matches don't use.

    public bool rocketOnThrowAccuracy;               // aimed throws that will reach a teammate become rocket throws
    public float rocketEffectMinimumLandingDistance; // greatest distance from a rocket throw's landing point to a teammate
    public float rocketEffectMinimumPassDistance;    // least length of a rocket throw
    public float rocketEffectMinimumKickoffPower;    // least power of a rocket kick-off, 0 to 1

    // --- Switching the controlled character ---
    // The user controls the character with the ball, or else usually the one nearest to the ball.

    public float controlCheckTime = 0.2f;                  // seconds between two checks which character is nearest to the ball
    public float minTimeBetweenSwitching = 0.5f;           // least seconds between two switches of control
    public float minDistToSwitchControl = 0.01f;           // characters nearer to the ball than this don't get control
    public bool predictUsingBallVelocity;                  // uses the predicted position of a loose ball to find the nearest character
    public float delayWhenSwitchingToThrowReceiver = 0.2f; // real seconds from a throw until its receiver gets control
    public float rangeToPreventSwitchingIfKeyDown = 3;     // distance to the ball within which a character that runs for it keeps control
    public bool controlSwitchPreventAction = true;         // blocks presses after a change of character, which may be meant for the old one
    public float minRangeToPreventControlAfterSwitch = 4;  // distance to the ball within which the new character accepts presses at once
    public float controlSwitchPreventActionTime = 0.5f;    // real seconds for which presses are blocked after a change of character
    public bool controlSwitchPreventJump = true;           // blocks jump presses after a change of character
    public bool controlSwitchPreventRun = true;
    public bool controlSwitchPreventTackle = true;
    public int maxTacklePressesToPreventAfterSwitch = 3;   // number of blocked tackle presses after which presses count again

    // --- The special bar ---

    public SpecialChargeMethod chargeMethod; // whether the special bar fills by itself during play
    public float chargePerSecond;            // share of the special bar that fills per second
    public int filledSegmentsForSpecial;     // full segments of the special bar that slow motion costs; 0 for no slow motion
    public float specialSlowmoSpeed;         // time scale of a special move's slow motion
    public float specialSlowmoTime;          // seconds of a special move's slow motion, in match time

    // --- Where a character looks ---

    public bool faceTowardsBall;                      // lets characters face the ball; the next settings say when
    public bool faceTowardsBallFriendlyPossession;    // lets characters face the ball while a teammate has it
    public bool faceTowardsBallEnemyPossession;       // lets characters face the ball while the other team has it
    public bool faceTowardsBallNoPossession;          // lets characters face a loose ball
    public float faceTowardsBallMaxBallHeight;        // greatest y of a ball that characters face
    public float faceTowardsBallRange;                // greatest distance of a ball that characters face
    public bool faceTowardsEndZone;                   // lets a character with the ball face the end zone that it attacks
    public bool faceTowardsEndZoneInPossession;       // without this, faceTowardsEndZone has no effect
    public bool faceTowardsEndZoneFriendlyPossession; // without effect, as only a character with the ball faces the end zone
    public bool faceTowardsEndZoneEnemyPossession;    // without effect, as only a character with the ball faces the end zone
    public bool faceTowardsEndZoneNoPossession;       // without effect, as only a character with the ball faces the end zone
    public float faceTowardsEndZoneRange;             // greatest distance at which a character with the ball faces the end zone
    public bool lastManFaceBall;                      // makes a team's last defender face the ball near the team's own end
    public float lastManFaceBallZone = 6;             // lastManFaceBall applies within this distance of the team's own end

    // --- Tackles ---

    public float tackleRepeatDelay = 0.3f;   // least seconds between two tackle presses that count
    public float minDistanceToBallForTackle; // greatest distance to the ball at which a press tackles, despite the name

    // --- Throws ---
    // A tap makes a quick throw. A charged throw gets longer while the button is held.

    public float chargeThrowMinForce;                       // speed of the computer's weakest charged throw
    public float chargeThrowMaxForce;                       // speed of the computer's strongest charged throw
    public float receiverMinDistance = 1;                   // greatest distance of a receiver from a throw's landing point
    public float quickThrowPredictionDistanceGrounded = 11; // assumed length of a quick throw from the ground, to choose its receiver
    public float quickThrowPredictionDistanceInAir = 15;    // assumed length of a quick throw from the air, to choose its receiver

    // --- Kick-off ---
    // Two taps aim the kick: the first sets the angle, the second the power. If the user waits too long, the taps are made automatically.

    public float kickOffMinForce;                                // speed of a kicked ball with the least power
    public float kickOffMaxForce;                                // speed of a kicked ball with full power
    public float puntHopForce;                                   // upward impulse of the kicker at a kick-off
    public float kickOffPreDelay = 0.4f;                         // seconds from the line-up until the kick meter starts
    public float kickOffTimeout = 6;                             // seconds until a kick-off's countdown begins
    public int kickOffTimeoutCountdown = 3;                      // seconds of a kick-off's countdown
    public bool applyAngularMomentum;                            // makes a kicked ball spin
    public bool preventAngularMomentumInRocketMode;              // rocket kicks don't spin
    public float minAngleAngularMomentum;                        // spin of a kick at kickMinAngle, in degrees a second
    public float maxAngleAngularMomentum;                        // spin of a kick at kickMaxAngle, in degrees a second
    public float kickChargeRate = 4;                             // initial speed of the CircularAngleMeter, in degrees per 1/60 second
    public float kickChargeAcceleration = 1;                     // speed that the meter gains in a second, in degrees per 1/60 second
    public float kickMinAngle;                                   // least angle of the CircularAngleMeter, in degrees
    public float kickMaxAngle = 360;                             // greatest angle of the CircularAngleMeter, in degrees
    public float kickMinForce = 1;                               // least force of a kick that the CircularAngleMeter aims
    public float kickMaxForce = 20;                              // greatest force of a kick that the CircularAngleMeter aims
    public float kickMeterDisplayHoldTime = 0.5f;                // seconds for which the CircularAngleMeter stays visible after the kick
    // For a field goal, the ball must pass the zone in front of the goal, and then the goal, within these limits.
    public float fieldGoalCollidersMaxTimer = 2;                 // most seconds from the zone in front of the goal to the goal
    public float fieldGoalCollidersCancelOnBallDropDistance = 1; // most height that the ball may lose between this zone and the goal

    // --- Aiming aids ---
    // These settings are for LaunchArchRenderer. Matches show throws with ThrowArcRendererController, which reads none of them.

    public bool showThrowArc = true;          // shows the predicted arc of the throw
    public bool showThrowCircle = true;       // shows a ring where the ball will land
    public float throwCircleOffset = 1.5f;    // distance from the end of the throw's arc to the ring on the grass
    public bool lerpArcWithMeterColor = true; // false: the arc's colour shows the power of the throw; true: it never changes
    public float chargeThrowAngle = 30;       // angle of a throw when aiming begins, in degrees
    public float chargeThrowAngleMin = 10;    // least angle of a throw, in degrees
    public float chargeRateAngle;             // change of the angle while aiming, in degrees a second

    // --- Lost helmets ---

    public int HelmetKnockOffChance = 10;        // chance that a tackle knocks off the helmet, in percent
    public bool hideKnockedOffHelmets;           // lets lost helmets disappear
    public float knockedOffHelmetsHidePreDelay;  // seconds until a lost helmet begins to shrink
    public float knockedOffHelmetsHideTime;      // seconds in which a lost helmet shrinks to nothing
    public Vector2 helmetKnockOffXVelocityRange; // least and greatest speed of a lost helmet along the field
    public Vector2 helmetKnockOffYVelocityRange; // least and greatest upward speed of a lost helmet
}
