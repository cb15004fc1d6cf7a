namespace FumbleStar;

/// <summary>
/// All settings of a match. Stadiums and mini-games have files with such settings; what a file leaves out keeps the value given here.
/// Distances are in units of the field, times in seconds, angles in degrees. Nothing in the game reads the fields marked as unused. They
/// are kept because settings files contain them.
/// </summary>
public sealed partial class LevelSettings
{
    // --- Time ---
    // A match starts with defaultTimescale, and returns to it after a pause. gameTimescale is the present speed.

    public float defaultTimescale = 1.4f;          // speed of normal play
    public float gameTimescale = 1;                // present speed; every match sets it to defaultTimescale
    public float slowmoTimescale = 0.4f;           // speed in slow motion
    public DeviceOverrides[] deviceOverrides = []; // unused: frame and physics rates for single devices

    // --- Simulated play while the user is away ---
    // After a long absence, the user finds that the other team has played on.

    public bool usePlaySimulationOnAppPause;            // whether missed time is simulated
    public float minSuspendTimeForPlaySimulation;       // shortest absence that is simulated, in seconds
    public bool simulatedPlaySetRandomPositions;        // moves ball and characters to random places afterwards
    public Vector2 simulatedPlayScoreTime;              // least and most seconds between team 2's simulated touchdowns
    public float simulatedPlayChanceOfEnemyPossession;  // unused: share of absences after which team 2 has the ball
    public float simulatedPlayChanceOfPlayerRagdolling; // share of characters that lie on the ground afterwards

    // --- What the screen shows in a match ---

    public bool showTeamNamesOnSpawn = true;              // shows the team names when the teams first line up
    public bool useTeamColorsForTeamNames = true;         // draws the names in the team's colours; otherwise white
    public bool drawHelmetWithTeamName = true;            // shows the team's helmet above its name
    public bool showScores;                               // shows the scoreboard during play
    public bool hideMiniScoresWhenBallMovesBehind;        // hides the scoreboard while the ball is behind it
    public bool hideMiniScoresOnScore;                    // hides the scoreboard during a celebration in leagues
    public float hideBigScoresAfterTimeAfterKickoffClick; // unused: seconds until the big scores disappear after a kick-off
    public float showMiniScoresAfterSeconds = 4;          // seconds after a kick-off until the scoreboard appears
    public GameType[] hidePauseButtonForGameTypes = [];   // game types without a pause button
    public bool showConcedeButtonForFirstGame = true;     // shows a button for conceding in a new user's first match
    public bool showHomeButton = true;                    // shows the button that leads to the menu
    public bool fakeP1ControlMarkerOnSpawn = true;        // unused: marks the first character before the user has control
    public bool showFieldGoalCounter = true;              // shows the number of field goals after each one
    public float fieldGoalCounterShowDelay = 0.8f;        // seconds from the goal until the number appears
    public float fieldGoalCounterShowTime = 3.2f;         // seconds until the number disappears
    public bool showLevelEmblem;                          // shows the league's emblem before the first kick-off
    public GameType[] showLevelEmblemOnGameTypes = [];    // game types that show the emblem

    // --- Difficulty ---
    // Difficulty levels are indices of BehaviourSettings; 0 is the easiest.

    public AIMethod aiMethod;                                         // unused: kind of AI for the computer's characters
    public DifficultyChangingMethod knockoutDifficultyChangingMethod; // how the level changes from one knockout opponent to the next
    public int defaultKnockoutStartDifficultyLevel = 4;               // level of the first knockout opponent
    public int defaultFriendlyDifficultyLevel = 4;                    // level of the user's computer teammates
    public int[] firstGameDifficultyLevels = [];                      // unused: levels of the opponents in a new user's first match
    public int newcomersMatches = 1;                                  // league matches after which a user is no longer a newcomer
    public int newcomersFoothold = 1;                                 // won minus lost matches at which opponents get a normal level
    public int newcomersClimb = 1;                                    // levels added for each further match of that lead
    public int newcomersSpeedUp;                                      // speed stat added to the gentle opponent per match of that lead
    public float newcomersEase = 180;                                 // seconds of a match in which a newcomer's opponent plays gently
    public int[] leagueRandomDifficultyLevels = [];                   // levels from which that of a league opponent is drawn
    public int formForBetterKnockout = 1;                             // points of form for one more level of the first knockout opponent
    public int[] knockoutRandomDifficultyLevels = [];                 // levels from which that of a knockout opponent is drawn
    public Dictionary<int, int> leagueTierDifficultyModifiers = [];   // levels added for a league tier, by tier
    public float preventTeam2ControlSwitchAtStartTimer;               // seconds after a kick-off in which the roles of team 2 don't change
    public float team1AIMinTimeBetweenTackles;                        // least seconds between two tackles by computer players of team 1
    public float team2AIMinTimeBetweenTackles;                        // least seconds between two tackles by computer players of team 2

    // --- Dynamic roles ---
    // Each character gets a role and a zone by its rank in the team, from the own end zone on. Zones are least and greatest x, for team 1.

    public bool dynamicRoles;          // false: each character keeps the role of its position
    public AIRole? dynamicPlayer1Role; // role of the character nearest to its own end zone
    public AIRole? dynamicPlayer2Role; // role of the character in the middle
    public AIRole? dynamicPlayer3Role; // role of the character furthest forward
    public Vector2 dynamicZone0;       // the zones to which roles refer by number, from the own end zone on
    public Vector2 dynamicZone1;
    public Vector2 dynamicZone2;
    public Vector2 dynamicZone3;
    public Vector2 dynamicZone4;
    public AIRole? fullBackRole;       // roles of the five positions, without dynamic roles
    public AIRole? quarterBackRole;
    public AIRole? centerRole;
    public AIRole? offensiveGuardRole;
    public AIRole? wideReceiverRole;

    // --- Opponents that change their play ---
    // The computer's team changes its difficulty and its play style during a match.

    public bool useControlledBehaviour;                               // required for playStyleChangesOnNewTeam
    public int[] availableDifficultySettings = [];                    // difficulty levels to draw from
    public bool modulateDifficulty;                                   // draws another level during the match
    public Vector2 difficultyModulationIntervalRange;                 // least and most seconds between two levels
    public float mentalityUpdateInterval = 5;                         // seconds between two checks of the score
    public PlayStyleProbability[] playStyleProbabilities = [];        // play styles, and the chance of each
    public PlayStyleProbabilitySequence playStyleProbabilitySequence; // order in which the play styles are tried
    public bool playStyleChangesOnNewTeam;                            // each new knockout opponent draws a play style
    public bool modulatePlayStyle;                                    // draws another play style during the match
    public Vector2 playStyleModulationIntervalRange;                  // least and most seconds between two play styles
    public OpponentAI[] opponents = [];                               // line-ups of computer teams, by difficulty level

    // --- Specials ---

    public bool enableSpecials = true;                    // false: no specials in the match
    public bool singleUseSpecials;                        // each special can be used once per match
    public float specialRechargeTime;                     // seconds until a special is ready again
    public float specialButtonDisplayTime;                // seconds until the buttons of the specials disappear; 0 for never
    public bool enableAISpecials;                         // lets the computer use specials, too
    public Vector2 aiSpecialIntervalTimeRange;            // least and most seconds between the computer's specials
    public GameType[] aiSpecialsEnabledForGameTypes = []; // game types in which the computer uses specials

    // --- Emotes ---

    public bool enableEmojiButtons = true;               // offers emotes after a score
    public bool enableSpeechBubbles = true;              // shows emotes in speech bubbles
    public GameType[] hideEmojiButtonsForGameTypes = []; // game types without emotes
    public bool enablePositiveEmojisOnScore = true;      // offers cheerful emotes after the user's team has scored
    public bool enableNegativeEmojisOnScore;             // offers gloomy emotes after the user's team has scored
    public bool enablePositiveEmojisOnConcede;           // offers cheerful emotes after the other team has scored
    public bool enableNegativeEmojisOnConcede = true;    // offers gloomy emotes after the other team has scored
    public int emojiButtonCount = 3;                     // number of emotes that are offered
    public float emojiButtonDisplayDelay = 1;            // seconds from the score until the emotes appear
    public float emojiButtonDisplayTime = 3;             // seconds until the emotes disappear
    public bool emojiButtonsTriggerConfetti = true;      // unused: an emote throws confetti
    public bool emojiButtonAI = true;                    // the computer answers emotes
    public bool emojiAIChangeBehaviourOnScore;           // an emote changes the computer's play style

    // --- Zones of the five positions ---
    // Least and greatest x of each zone, for team 1.

    public Vector2 fullBackZone = new(-14, -12);
    public Vector2 quarterBackZone = new(-10, -3);
    public Vector2 centerZone = new(-3, -5);
    public Vector2 offensiveGuardZone = new(5, 10);
    public Vector2 wideReceiverZone = new(8, 12);

    // --- Tournament ---

    public int tournamentFirstToPoints = 18;      // points that win a game
    public float tournamentPodiumDisplayTime = 5; // unused: seconds on the podium

    // --- Crowd and weather ---

    public int crowdFillPercentage = 100;                    // filled seats in percent
    public int knockoutStartingCrowdFill = 10;               // filled seats in percent at the first game of a knockout run
    public int knockoutAdvanceFill = 10;                     // percent added for each beaten knockout opponent
    public Vector2 leagueCrowdFillLevelMinMax = new(5, 100); // filled seats in percent; each league match draws a value from this range
    public float minTimeBetweenCrowdIncidents = 20;          // least seconds between two incidents in the stands
    public float maxTimeBetweenCrowdIncidents = 50;          // most seconds between two incidents in the stands
    public bool useDynamicOcclusionCullingForCrowdRenderers; // unused: doesn't draw fans outside of the picture
    public bool enableWeatherEffects;                        // switches rain and snow on
    public LevelWeatherSetting[] levelWeatherSettings = [];  // weather of each stadium

    // --- After a score ---

    public float goalPanelDisplayTime;              // seconds of the celebration of a match's first score
    public float goalPanelTimeLoss;                 // seconds that each further celebration is shorter
    public float shortestGoalPanelDisplayTime;      // least seconds of a celebration
    public float allowSkipAfterTime;                // seconds after which a press can end the celebration
    public bool showBigScores;                      // shows the big scores before a kick-off
    public float showBigScoresAfterTime;            // seconds from a score until the big scores appear; 0 to wait for the kick-off
    public MatchStatistic[] displayStatistics = []; // statistics of the scorer on the goal panel
    public float statDisplayTime;                   // seconds for each statistic
    public bool randomStatSequence;                 // shows the statistics in random order
    public float lerpScoreTime;                     // seconds in which the scoreboard counts up to the new score
    public float scoreTouchdownCameraChance;        // chance that the touchdown camera shows the scorer, 0 to 1
    public bool useScoreboardCamera;                // shows a live picture of the blimp's scoreboard

    // --- Matchmaking in the stadium ---

    public bool enableInGameMatchmaking;             // unused: continues the search for an opponent in the match scene
    public Vector2 matchmakingTimeoutMinMax;         // unused: least and most seconds of the search
    public float longWaitCutoff;                     // unused: seconds from which on a search counts as long
    public Vector2 matchmakingLongWaitTimeoutMinMax; // unused: least and most seconds of a search after a long one

    // --- Camera ---

    public CameraFollowMethod followMethod;              // kind of camera that follows play
    public bool ballPositionInfluencesCamera;            // unused: the position of the ball moves the camera
    public bool zoomBasedOnBallPosition;                 // zooms in while the ball is carried near an end zone
    public bool zoomOnDive;                              // unused: zooms in at a dive
    public Vector2 zoomLeftRightBallPositions;           // x of the ball beyond which the camera zooms in, left and right
    public bool slowmoBasedOnBallPosition;               // unused: slow motion near the end zones
    public bool slowmoOnDive;                            // unused: slow motion at a dive
    public Vector2 slowmoLeftRightBallPositions;         // unused: x beyond which slow motion begins, left and right
    public int ballPositionCheckSkipFrames = 10;         // unused: frames between two checks of the ball's position
    public float camStateChangeDelayTimer = 1;           // unused: seconds between two changes of the camera's state
    public float lookAtHeightCutoff = 2;                 // unused: height of the ball above which the camera looks up
    public float returnFromThrowCamDelay = 1;            // unused: seconds that the camera stays where a throw has landed
    public float cameraShakeMinDuration = 0.2f;          // least seconds of a camera shake
    public float cameraShakeMaxDuration = 0.3f;          // most seconds of a camera shake
    public float cameraShakeOnTackle = 0.25f;            // strength of the shake when the carrier is tackled
    public float cameraShakeOnTackleDeflect = 0.25f;     // unused: strength of the shake when a tackle is deflected
    public bool cameraShakeScaleTackleByStrength = true; // strong tacklers shake the camera harder
    public float cameraShakeOnBallGrab = 0.25f;          // strength of the shake when the ball is caught
    public float cameraShakeOnTouchdown = 0.25f;         // strength of the shake at a touchdown
    public float cameraShakeOnFieldGoal = 0.25f;         // strength of the shake at a field goal
    public float inAirXOffset = 4;                       // distance that the camera looks ahead of a flying ball
    public float inAirLerpSpeedModifer = 1;              // unused: speed factor of the camera behind a flying ball
    public float possessionXOffset = 4;                  // distance that the camera looks ahead of the carrier
    public float xOffsetReturnRate = 0.01f;              // distance per step by which the look-ahead shrinks on a loose ball
    public float showOverviewCameraForSeconds;           // unused: seconds of the overview camera at the start
    public bool useMatchStartMotion;                     // starts the match with a camera sweep over the field
    public float matchStartCameraHoldTime;               // seconds before the sweep begins
    public float matchStartCameraMotionTime;             // seconds of the sweep

    // --- Effects of player stats ---
    // Greatest increase in percent, by a stat of 100 compared with a neutral one.

    public int defaultStatValue = 50;           // unused: the neutral stat
    public float speedMaxIncreasePercent;       // unused: increase by speed
    public float strengthMaxIncreasePercent;    // unused: increase by strength
    public float agilityMaxIncreasePercent;     // unused: increase by agility
    public float ballControlMaxIncreasePercent; // unused: increase by ball control
    public float staminaMaxIncreasePercent;     // unused: increase by stamina

    // --- Bodies ---

    public CharacterSpawnMethod characterSpawnMethod;           // unused: origin of the characters at the start
    public CharacterSpawnMethod characterRespawnMethod;         // unused: origin of the characters after a score
    public bool reinstantiation = true;                         // unused: replaces a fallen character by a new one
    public float reinstantiationDelay = 0.4f;                   // unused: seconds until a fallen character is replaced
    public CharacterSpawnMethod characterReinstantiationMethod; // unused: origin of the character that replaces a fallen one
    public PoolResetMethod poolResetMethod;                     // unused: when pooled characters are reset
    public float scaleMultiplier = 1;                           // scale of all characters
    public bool restoreBodyPartPositions = true;                // unused: moves limbs back to their places after a fall
    public bool maintainBodyComponentPositions = true;          // unused: keeps limbs at their places
    public bool restoreVirtualYPos = true;                      // unused: moves the body back to its height after a fall
    public bool playerBodyKinematicOnIdle = true;               // unused: makes the body kinematic while it stands
    public bool toggleKinematicOnStanding = true;               // unused: makes the body kinematic as soon as it has got up
    public float kinematicBodyIdleAngle = -4;                   // unused: lean of a standing body, in degrees
    public float kinematicBodyRunAngle = -20;                   // unused: lean of a running body, in degrees
    public bool throttleVelocity;                               // unused: limits the speed of all bodies
    public Vector3 throttleVelocityLimits;                      // unused: greatest speed of a body along each axis

    // --- Goals as obstacles ---
    // A character that hits the crossbar falls as if tackled.

    public bool hittingPostsTackleCharactersWithoutBall; // a character without the ball falls when it hits the crossbar
    public bool hittingPostsTackleCharactersWithBall;    // a carrier falls when it hits the crossbar

    // --- Ragdolls ---

    public float ragdollRigidbodyMass = 10;          // unused: mass of each limb
    public float ragdollRigidbodyDrag = 0.1f;        // unused: air drag of each limb
    public float ragdollRigidbodyAngularDrag = 0.1f; // unused: angular drag of each limb
    public bool dynamicRagdollJointLimits;           // unused: stiffens the joints as the body comes to rest
    public Vector2 ragdollJointTwistLimits;          // unused: limits of the joints, in degrees
    public bool ragdollSupressForces;                // unused: limits the speed of a falling body
    public float ragdollSupressForcesTimer;          // unused: seconds in which the speed of a falling body is limited
    public Vector3 ragdollSupressMaxForces;          // unused: greatest speed of a falling body along each axis
    public bool ragdollForcesConstrain;              // unused: keeps the body in the plane of the field
    public bool supressRagdollState;                 // unused: no character falls

    // --- Control in the air ---

    public bool enableAirMod;              // unused: lets the user steer in the air
    public Vector2 airVelocityMod;         // unused: change of speed in the air
    public float airVelocityYModPreDelay;  // unused: seconds in the air before the fall gets faster
    public float airVelocityYModAccelTime; // unused: seconds until the faster fall has its full effect
    public float airVelocityXModFactor;    // unused: effect of the direction keys in the air
    public float airVelocityMaxXMod;       // unused: greatest effect of the direction keys in the air

    // --- Celebrations ---

    public CelebrationClipMethod celebrationClipMethod;                      // how the scorer's celebration is chosen
    public string[] globalCelebrationClips = [];                             // clips for a random choice
    public CelebrationClipRandomProbability[] weightedCelebrationClips = []; // clips for a weighted choice
    public ActionMarkerType scoreEffectLeague;                               // unused: effect of a score in a league match
    public ActionMarkerType scoreEffectArcade;                               // unused: effect of a score in an arcade match
    public ActionMarkerType scoreEffectTournament;                           // unused: effect of a score in a tournament match

    // --- Glances over the shoulder ---

    public float headFlipEnemyBehindRange = 3; // least distance of an opponent behind the character
    public float headFlipCheckMinTime = 2;     // least seconds between two decisions whether to glance
    public float headFlipCheckMaxTime = 2;     // most seconds between two decisions whether to glance
    public float headFlipChance = 0.5f;        // chance that the character glances, 0 to 1
    public float headFlipGlanceTime = 0.5f;    // seconds of a glance

    // --- Team colours ---

    public Color team1Color; // colour of team 1's markers
    public Color team2Color; // colour of team 2's markers

    // --- Facial expressions ---
    // At each event, one of the expressions is drawn and shown for some seconds.

    public Expression[] onTackleExpressions = [];  // expressions of the tackler
    public float tackleExpressionTime;
    public Expression[] onTackledExpressions = []; // expressions of the tackled character
    public float tackledExpressionTime;
    public Expression[] onJumpExpressions = [];    // expressions of a character that jumps
    public float jumpExpressionTime;
    public Expression[] onBargeExpressions = [];   // unused: expressions of a character that barges
    public float bargeExpressionTime;              // unused: seconds of this expression
    public Expression[] onThrowExpressions = [];   // expressions of the thrower
    public float throwExpressionTime;
    public Expression[] onKickExpressions = [];    // unused: expressions of the kicker
    public float kickExpressionTime;               // unused: seconds of this expression
    public Expression[] onScoreExpressions = [];   // expressions of the team that scores
    public float scoreExpressionTime;
    public Expression[] onConcedeExpressions = []; // expressions of the other team
    public float concedeExpressionTime;
    public Expression[] OnFumbleExpressions = [];  // expressions of a carrier that loses the ball
    public float fumbleExpressionTime;

    // --- Engagement: two characters locked together ---

    public bool characterEngagement;            // unused: lets two characters lock together
    public bool engageAutomatically;            // unused: locks characters together when they touch
    public bool engageOnTackle;                 // unused: locks characters together at a tackle
    public float minEnergyToEngage = 1;         // unused: least energy for locking together
    public float minDistanceToEngage = 1;       // unused: how near two characters must be to lock together
    public bool scaleEnergyLossByEnemyStrength; // unused: locking with a strong opponent costs more energy

    // --- Holding and losing the ball ---

    public float ballHoldAngle;                            // angle of the ball in the carrier's hand, in degrees
    public float ballGrabCoolDown = 0.5f;                  // seconds after a kick in which no character can catch the ball
    public Vector2 ballUpwardforceWhenTackled = new(3, 5); // least and greatest speed factor of a lost ball or helmet
    public float ballUpwardNoiseWhenTackled = 0.2f;        // unused: variation of this factor
    public float ballFumbleRandomChance;                   // unused: chance that a ball is fumbled, 0 to 1
    public bool ballFumbleWithBallVelocity;                // unused: fast balls are harder to catch
    public float ballFumbleVelocityMin;                    // unused: speed from which on they are
    public float ballFumbleVelocityChance;                 // unused: chance that a fast ball is fumbled, 0 to 1
    public float ballFumbleRocketModeChance;               // unused: chance that a rocket is fumbled, 0 to 1
    public float respawnBallWhenBelowY;                    // height below which a lost ball comes back onto the field
    public bool flashCharacterOutlineOnBallGrab;           // flashes the outline of a character that catches the ball
    public Color flashCharacterOutlineColor;               // colour of the outline's flash
    public float flashCharacterOutlineTime;                // seconds of the outline's flash

    // --- Ricochets ---

    public bool ballRicochet;                        // unused: lets balls bounce off characters
    public bool ballRicochetOwnTeam;                 // unused: lets balls bounce off teammates
    public bool ballRicochetOwnTeamOnlyFacingAway;   // unused: lets balls bounce off teammates only if they face away
    public float ballRicochetTriggerXVelocity;       // unused: least speed along the field for a ricochet
    public float ballRicochetChanceChangeTimer;      // unused: seconds in which another contact counts as the second
    public float ballRicochetChanceFirst;            // unused: chance of a ricochet at the first contact, 0 to 1
    public float ballRicochetChanceSecond;           // unused: chance of a ricochet at the second contact, 0 to 1
    public float ballRicochetChanceRocket;           // unused: chance of a rocket's ricochet, 0 to 1
    public Vector2 ricochetMinMaxVelocity;           // unused: least and greatest speed after a ricochet
    public bool ricochetShallowDeepSystem;           // unused: treats flat and steep balls differently
    public float ricochetShallowDeepYVelocityCutoff; // unused: falling speed from which on a ball is steep
    public Vector2 ricochetShallowPositionRange;     // unused: distance that flat balls fly after a ricochet
    public Vector2 ricochetShallowAngleRange;        // unused: angles of flat balls after a ricochet, in degrees
    public float ricochetShallowSpin;                // unused: spin of flat balls after a ricochet
    public Vector2 ricochetDeepPositionRange;        // unused: distance that steep balls fly after a ricochet
    public Vector2 ricochetDeepAngleRange;           // unused: angles of steep balls after a ricochet, in degrees
    public float ricochetDeepSpin;                   // unused: spin of steep balls after a ricochet

    // --- Rockets ---
    // Strong throws and kicks that leave a trail of fire.

    public float rocketPassAngle;                                // unused: angle of a rocket pass, in degrees
    public bool rocketAccuratePassing;                           // unused: rocket passes always reach their receiver
    public float rocketMinDistanceForAccuratePassing;            // unused: least distance of such a rocket pass
    public bool rocketOnThrowAccuracy;                           // makes accurate throws rockets; read by LaunchArchRenderer
    public float rocketEffectMinimumLandingDistance;             // greatest distance from an accurate throw's landing point to a teammate
    public float rocketEffectMinimumPassDistance;                // least length of an accurate throw that becomes a rocket
    public float rocketEffectMinimumKickoffPower;                // least power of a rocket kick-off, 0 to 1
    public Vector2 rocketOverpowerXVelocityRange = new(5, 10);   // unused: speeds along the field after a kick with too much power
    public Vector2 rocketOverpowerYVelocityRange = new(-10, 60); // unused: upward speeds after a kick with too much power

    // --- Switching the controlled character ---
    // The user controls the character that is nearest to the ball.

    public float controlCheckTime = 0.2f;                  // seconds between two checks of who is nearest
    public float minTimeBetweenSwitching = 0.5f;           // least seconds between two switches
    public float minDistToSwitchControl = 0.01f;           // least distance to the ball for getting control
    public bool predictUsingBallVelocity;                  // uses the predicted position of a loose ball
    public float delayWhenSwitchingToThrowReceiver = 0.2f; // seconds from a throw until its receiver gets control
    public float rangeToPreventSwitchingIfKeyDown = 3;     // no switch while the user runs for a ball within this distance
    public bool controlSwitchPreventAction = true;         // blocks presses after a switch, as they may be meant for the previous character
    public float minRangeToPreventControlAfterSwitch = 4;  // distance to the ball within which presses aren't blocked
    public float controlSwitchPreventActionTime = 0.5f;    // seconds for which presses are blocked
    public bool controlSwitchPreventJump = true;           // blocks jump presses after a switch
    public bool controlSwitchPreventRun = true;
    public bool controlSwitchPreventTackle = true;
    public int maxTacklePressesToPreventAfterSwitch = 3;   // blocked tackle presses after which the block ends

    // --- Fatigue ---

    public bool applyStaminaAndJumpRecharge;        // unused: characters get slower and heavier
    public float startingBodyDrag;                  // unused: air drag at the start
    public float massGainPerMinute;                 // unused: mass added per minute
    public float dragGainPerMinute;                 // unused: air drag added per minute
    public bool useEnergySystem;                    // unused: actions cost energy
    public float energyChargeDelay;                 // unused: seconds of rest before energy returns
    public float energyRechargeRate;                // unused: energy that returns per second
    public bool scaleEnergyRechargeByStamina;       // unused: stamina returns energy faster
    public bool scaleEnergyLossByStats;             // unused: good stats reduce the cost
    public float minimumEnergyLoss;                 // unused: least energy cost of an action
    public float energyLossFromRunBall;             // unused: energy cost of a run with the ball
    public float energyLossFromJump;                // unused: energy cost of a jump
    public float energyLossFromTackle;              // unused: energy cost of a tackle
    public float energyLossFromBarge;               // unused: energy cost of a barge
    public float energyLossFromBeingTackled;        // unused: energy cost of being tackled
    public float energyLossFromBeingBarged;         // unused: energy cost of being barged
    public float energyLossFromThrow;               // unused: energy cost of a throw
    public float energyLossFromKick;                // unused: energy cost of a kick
    public float energyLossFromDive;                // unused: energy cost of a dive
    public float energyLossFromBeingEngaged = 0.1f; // unused: energy cost of being locked together
    public bool energyScalesRunSpeed;               // unused: tired characters run slower
    public float energyRunScaleFactor;              // unused: effect of energy on the running speed
    public bool energyScalesJumpForce;              // unused: tired characters jump lower
    public float energyJumpScaleFactor;             // unused: effect of energy on jumps
    public bool energyScalesTackleForce;            // unused: tired characters tackle weaker
    public float energyTackleScaleFactor;           // unused: effect of energy on tackles
    public bool energyScalesDiveForce;              // unused: tired characters dive shorter
    public float energyDiveScaleFactor;             // unused: effect of energy on dives
    public bool energyScalesThrowForce;             // unused: tired characters throw weaker
    public float energyThrowScaleFactor;            // unused: effect of energy on throws
    public bool energyScalesKickForce;              // unused: tired characters kick weaker
    public float energyKickScaleFactor;             // unused: effect of energy on kicks
    public float energyMaxToKeepBall;               // unused: energy below which a carrier loses the ball
    public bool showEnergyBarForAll;                // unused: shows an energy bar for each character
    public bool showEnergyBarForControlling;        // unused: shows an energy bar for the controlled character

    // --- The special bar ---

    public SpecialChargeMethod chargeMethod; // fills the bar with time or with actions
    public float chargePerSecond;            // share of the bar that fills per second
    public Vector2 minMaxChargePerAction;    // unused: least and greatest share of the bar for an action
    public int filledSegmentsForThrow;       // unused: segments that a throw costs
    public int filledSegmentsForKick;        // unused: segments that a kick costs
    public int filledSegmentsForSpecial;     // segments that slow motion at a special costs; 0 for no slow motion
    public float specialSlowmoSpeed;         // time scale of a special's slow motion
    public float specialSlowmoTime;          // seconds of a special's slow motion, in match time

    // --- Reaching for the ball ---

    public bool useArmBallDetection = true;                       // unused: arms reach for a near ball
    public float ballDetectionArmTargetRadius = 2;                // unused: greatest distance of a ball for the arms
    public float ballDetectionArmLerpSped = 0.1f;                 // unused: share of the way that the arms move per step
    public float ballDetectionHeightCrossover = 2;                // unused: height that separates low balls from high ones
    public float ballDetectionLowRadius = 2;                      // unused: greatest distance of a low ball
    public float ballDetectionHighRadius = 5;                     // unused: greatest distance of a high ball
    public bool useHeadBallDetectionAlways;                       // unused: the head always turns to the ball
    public bool useHeadBallDetectionCatching;                     // unused: the head turns to the ball only during a catch
    public float ballDetectionHeadRadius = 2;                     // unused: greatest distance of a ball for the head
    public bool ballDetectionFlipHead;                            // unused: the head may turn round to the ball
    public float ballDetectionHeadCloseXRange = 3;                // unused: distance along the field at which a ball is close
    public float ballDetectionHeadMinBallAngleAtCloseXRange = 45; // unused: least angle of a close ball above the head, in degrees
    public float ballDetectionHeadMinAngle = 15;                  // unused: least turn of the head, in degrees
    public float ballDetectionHeadMaxAngle = 45;                  // unused: greatest turn of the head, in degrees
    public float ballDetectionHeadLerpSpeed = 0.1f;               // unused: share of the way that the head moves per step
    public bool ballDetectionHeadUseTimer = true;                 // unused: the head looks away after a while
    public Vector2 ballDetectionHeadTime = new(0.5f, 3.5f);       // unused: least and most seconds until the head looks away

    // --- Running and barging ---

    public float maxMoveSpeed;                               // unused: greatest running speed, in units a second
    public float minMoveSpeed;                               // unused: least running speed, in units a second
    public float accelerationForce;                          // unused: force that starts a run
    public float runUpwardImpulse;                           // unused: upward impulse at each stride
    public float runUpwardImpulseInterval;                   // unused: seconds between two upward impulses
    public float runAnimationSpeedMultiplier = 0.3f;         // unused: speed of the run animation, relative to the running speed
    public float runAnimationSpeedMultiplierWithBall = 0.4f; // unused: speed of the carrier's run animation, relative to the running speed
    public float bargeForce;                                 // unused: force of a barge with the shoulder
    public float bargeUpwardVector;                          // unused: upward share of a barge's force
    public float bargeCoolDownTime = 0.5f;                   // unused: seconds between two barges
    public float beingBargedFumbleChance = 0.2f;             // unused: chance that a barged carrier loses the ball, 0 to 1
    public Vector2 beingBargedForce;                         // unused: force on the barged character
    public float runMultiplierWithBall = 0.8f;               // unused: speed factor of the carrier
    public float chargingRunSpeedMultiplier = 0.2f;          // unused: speed factor of a character that aims a throw
    public float distanceToBlockEnemy = 4;                   // unused: distance at which an opponent is blocked
    public Vector2 movementZone = new(-16, 16);              // least and greatest x for characters
    public bool controlYVelocityOnLanding;                   // unused: limits the falling speed at a landing
    public float maximumYVelocityOnLanding;                  // unused: greatest falling speed at a landing

    // --- Hopping, stumbling and jumping ---

    public float hopChance;                            // unused: chance that a runner hops, 0 to 1
    public float stumbleChance;                        // unused: chance that a runner stumbles, 0 to 1
    public float hopForce;                             // unused: force of a hop
    public float stumbleHopTime;                       // unused: seconds of a stumble
    public float stumbleHopMinInterval;                // unused: least seconds between two stumbles
    public float virtualBodyMass;                      // unused: mass of the body for hops and jumps
    public float jumpForce = 70;                       // unused: force of a jump
    public float jumpMagnitudeLoss = 0.2f;             // unused: share of the force that the next jump lacks
    public float jumpMagnitudeRechargeRate = 0.2f;     // unused: share of the force that returns per second
    public float jumpMagnitudeForceRechargeTimer = 2;  // unused: seconds until the full force is back
    public JumpLandingMethod jumpLandingMethod;        // unused: kind of landing
    public bool jumpLandingNotRunning;                 // unused: shows the landings of a standing character
    public bool jumpLandingRunning;                    // unused: shows the landings of a running character
    public float jumpLandingXVelocityCutoff = 0.1f;    // unused: speed from which on a landing character counts as running
    public float jumpLandinBodyPosLerpTime = 0.5f;     // unused: seconds in which the body sinks and rises
    public float jumpLandinBodyPosLerpDistance = 0.1f; // unused: distance that the body sinks
    public bool variableJumpSystem;                    // unused: holding the jump key makes a jump higher
    public float variableJumpForce;                    // unused: force while the jump key is held
    public float variableJumpMaxHoldTime;              // unused: longest effect of the jump key, in seconds
    public float variableJumpTaper = 0.2f;             // unused: decrease of the force while the jump key is held
    public bool jumpFlipping = true;                   // unused: allows somersaults
    public float minJumpFlipHeight = 0.4f;             // unused: least height for a somersault
    public bool flipHeadHitKnockout = true;            // unused: a landing on the head knocks the character out
    public int flipHeadHitKnockoutStrength = 10;       // unused: least strength of a landing that knocks a character out

    // --- Where a standing character looks ---

    public bool faceTowardsBall;                      // lets characters face the ball
    public bool faceTowardsBallFriendlyPossession;    // faces the ball while a teammate has it
    public bool faceTowardsBallEnemyPossession;       // faces the ball while the other team has it
    public bool faceTowardsBallNoPossession;          // faces a loose ball
    public float faceTowardsBallMaxBallHeight;        // greatest height of a ball that characters face
    public float faceTowardsBallRange;                // greatest distance of a ball that characters face
    public bool faceTowardsEndZone;                   // lets characters face the end zone that they attack
    public bool faceTowardsEndZoneInPossession;       // faces the end zone while the character itself has the ball
    public bool faceTowardsEndZoneFriendlyPossession; // faces the end zone while a teammate has the ball
    public bool faceTowardsEndZoneEnemyPossession;    // faces the end zone while the other team has the ball
    public bool faceTowardsEndZoneNoPossession;       // faces the end zone while the ball is loose
    public float faceTowardsEndZoneRange;             // greatest distance of an end zone that characters face
    public bool lastManFaceBall;                      // makes the character furthest forward face the ball while the team is back
    public float lastManFaceBallZone = 6;             // distance from the own end of the field within which the team is back

    // --- Tackles ---

    public float tackleRepeatDelay = 0.3f;                    // least seconds between two tackle presses of a user
    public float tackleForce;                                 // unused: forward force of a tackle
    public float tackleUpwardVector;                          // unused: upward share of a tackle's force
    public float tackleStandUpDelay = 1;                      // unused: seconds until the tackler gets up
    public float beingTackledStandUpDelay = 2;                // unused: seconds until the tackled character gets up
    public float ForceStandUpDelay = 4;                       // unused: seconds after which every character gets up
    public Vector2 tackleKnockAwayForceMinMax = new(2, 4);    // unused: least and greatest force on the tackled character
    public Vector2 tackleVelocityModifier = new(30, 70);      // unused: effect of the tackler's own speed, along the field and upward
    public bool supressTackleForces;                          // unused: softens tackles
    public float tacklerStopForceMin = 0.1f;                  // unused: least share of the speed that a tackler loses
    public float tacklerStopForceMax = 0.4f;                  // unused: greatest share of the speed that a tackler loses
    public Vector2 tacklerMinVelocity = new(0.5f, 0);         // unused: least speed of a tackler
    public float tackleHoldChance = 0.5f;                     // unused: chance that the tackler holds on, 0 to 1
    public float minXVelocityForHold = 2;                     // unused: least speed for holding on
    public TackleForceMode tackleForceMode;                   // unused: when and where the force of a tackle acts
    public TackleForceMethod tackleForceMethod;               // unused: source of a tackle's force
    public float tackleForceTransferMultiplier;               // unused: share of the tackler's speed that is transferred
    public bool tackleForceOnPeg = true;                      // unused: the force of a tackle acts on the whole body
    public bool tackleForceOnRBs;                             // unused: the force of a tackle acts on each limb
    public float tackleHoldTime = 0.8f;                       // unused: seconds of holding on
    public float tackleHoldBothArmChance = 0.8f;              // unused: chance of holding on with both arms, 0 to 1
    public float tackleHoldJointBreakForce = 5;               // unused: force that breaks the hold
    public float tackleHoldJointBreakTorque = 2;              // unused: torque that breaks the hold
    public float tackleKickForceMultiplier = 1.3f;            // unused: force factor of a hit with the feet
    public bool tackleRotation;                               // unused: tackles turn the body
    public float tackleRotationalForce;                       // unused: strength of the turn by a tackle
    public float tackleRotationalLiftForce;                   // unused: upward force of the turn by a tackle
    public float tackledForceMultiplier = 2;                  // unused: force factor on the tackled character
    public float tackledRotationPerSecond = 270;              // unused: turn of the tackled character, in degrees a second
    public float minDistanceToBallForTackle;                  // greatest distance to the ball at which a press tackles, despite the name
    public bool tackleSliding;                                // unused: tacklers slide on the ground
    public Vector2 tackleSlideMinMaxBodyAngle = new(80, 120); // unused: angles of the body at which a tackler slides, in degrees
    public Vector2 tackleSlideForceMinMax = new(10, 20);      // unused: least and greatest force of a slide
    public float tackleFrictionMod = -0.5f;                   // unused: change of friction during a slide
    public float tackleFrictionRestorePerFrame = 0.01f;       // unused: friction that returns per frame
    public bool tackleSlideRemoveBounce = true;               // unused: sliding bodies don't bounce
    public bool tackleSlideRemoveYVelocity = true;            // unused: sliding bodies stay on the ground
    public bool beingTackledSlide;                            // unused: tackled characters slide, too
    public float beingTackledFrictionMod = -0.5f;             // unused: change of friction while a tackled character slides
    public bool tackleSlideDebris = true;                     // unused: sliding bodies throw up turf
    public int tackleSlideDebrisRateOverDistance = 10;        // unused: turf particles per unit of the slide

    // --- Dives and blocks ---

    public bool diveEnabled;                       // unused: allows dives
    public float diveForce;                        // unused: forward force of a dive
    public float diveUpwardVector;                 // unused: upward share of a dive's force
    public float diveStandUpDelay = 2;             // unused: seconds until a diving character gets up
    public float diveForceStandUpDelay = 3;        // unused: seconds after which a diving character always gets up
    public bool blockWithBall = true;              // unused: a carrier can fend off opponents
    public bool blockJostling = true;              // unused: characters that meet jostle each other
    public Vector2 jostleForce = new(1, 1);        // unused: force of jostling
    public Vector2 jostleRagdollForce = new(1, 0); // unused: force of jostling on a fallen character
    public float jostleTime = 1;                   // unused: seconds of jostling
    public float delayActionDuration;              // unused: seconds in which a character can do nothing else

    // --- Throws ---
    // A quick throw always has the same length. A charged throw gets longer while the button is held.

    public float throwForce;                                              // unused: force of a plain throw
    public float quickThrowForce;                                         // unused: force of a quick throw
    public float quickThrowAngle;                                         // unused: angle of a quick throw, in degrees
    public float quickThrowDistance;                                      // unused: length of a quick throw
    public float quickThrowTapDuration = 0.4f;                            // unused: longest press for a quick throw, in seconds
    public float quickThrowHeightCutoff = 2;                              // unused: height above which a throw counts as from the air
    public float quickThrowHeightYVelocityCompensation = 5;               // unused: reduction of a quick throw's upward speed in the air
    public float reversedQuickThrowAngleModifier = 20;                    // unused: degrees added to a quick throw backwards
    public float quickThrowMovementVelocityCompensationMultiplier = 0.5f; // unused: share of the running speed that a quick throw loses
    public float chargeThrowMinForce;                                     // speed of the weakest charged throw
    public float chargeThrowMaxForce;                                     // speed of the strongest charged throw
    public float chargeRate;                                              // unused: speed of charging a throw
    public float chargeWalkBackwardSpdMultiplier = 0.5f;                  // unused: speed factor for running backwards while charging
    public float cancelChargeForceRange = 5;                              // unused: charge up to which a throw can be cancelled
    public bool receiveMode;                                              // unused: the receiver runs towards the ball
    public float receiverMinDistance = 1;                                 // greatest distance from the landing point to a receiver
    public float receiverRunTime = 2;                                     // unused: seconds of the receiver's run
    public QuickThrowMechanic quickThrowMechanic;                         // unused: quick throws with or without an arm animation
    public QuickThrowMethod quickThrowMethod;                             // unused: quick throws at a fixed angle or at a target
    public float quickThrowPredictionDistanceGrounded = 11;               // length of a quick throw from the ground, to find its receiver
    public float quickThrowPredictionDistanceInAir = 15;                  // length of a quick throw from the air, to find its receiver

    // --- Punts ---

    public PuntMethod puntMethod; // unused: what charging a punt changes
    public float puntMinDistance; // unused: least distance of a punt
    public float puntMaxDistance; // unused: greatest distance of a punt
    public float puntMinForce;    // unused: least force of a punt
    public float puntMaxForce;    // unused: greatest force of a punt
    public float puntMinAngle;    // unused: least angle of a punt, in degrees
    public float puntMaxAngle;    // unused: greatest angle of a punt, in degrees
    public float puntChargeSpeed; // unused: speed of charging a punt
    public float puntHopForce;    // upward impulse of the kicker at a kick-off

    // --- Kick-off ---
    // Two taps aim the kick: the first sets the angle, the second the power. After a countdown, the kick is taken without the user.

    public float kickOffMinForce;                                // speed of the ball at no power
    public float kickOffMaxForce;                                // speed of the ball at full power
    public float kickOffPreDelay = 0.4f;                         // seconds until the kick meter appears
    public float kickOffTimeout = 6;                             // seconds until a kick-off's countdown begins
    public int kickOffTimeoutCountdown = 3;                      // seconds of a kick-off's countdown
    public bool applyAngularMomentum;                            // makes a kicked ball spin
    public bool preventAngularMomentumInRocketMode;              // rocket kicks don't spin
    public float minAngleAngularMomentum;                        // spin of a kick at kickMinAngle
    public float maxAngleAngularMomentum;                        // spin of a kick at kickMaxAngle
    public float kickChargeRate = 4;                             // speed of the round meter at first
    public float kickChargeAcceleration = 1;                     // acceleration of the round meter
    public float kickMinAngle;                                   // least angle of the round meter, in degrees
    public float kickMaxAngle = 360;                             // greatest angle of the round meter, in degrees
    public float kickMinForce = 1;                               // least force of the round meter
    public float kickMaxForce = 20;                              // greatest force of the round meter
    public float kickMeterDisplayHoldTime = 0.5f;                // seconds that the round meter stays after the kick
    public float fieldGoalCollidersMaxTimer = 2;                 // seconds that a kick has between the two zones of a field goal
    public float fieldGoalCollidersCancelOnBallDropDistance = 1; // distance that the ball may fall between the two zones

    // --- Aiming aids ---
    // The used settings are for LaunchArchRenderer. Matches show throws with ThrowArcRendererController, which reads none of them.

    public bool showThrowGauge = true;           // unused: shows the gauge
    public bool showThrowArc = true;             // shows the predicted arc of the throw
    public bool showThrowCircle = true;          // shows a ring where the ball will land
    public bool showCharacterThrowMeter = true;  // unused: shows the meter beside the thrower
    public bool throwMeterTargetMarker = true;   // unused: marks the receiver's distance on the throw meter
    public float throwCircleOffset = 1.5f;       // distance from the end of the arc to the ring
    public bool flashThrowMeterOnTargets = true; // unused: flashes the throw meter at the receiver's distance
    public Color throwMeterFlashColor;           // unused: colour of the throw meter's flash
    public bool lerpThrowMeterColor = true;      // unused: the throw meter's colour changes with the power
    public bool lerpArcWithMeterColor = true;    // keeps one colour for the arc; otherwise it changes with the power
    public Color throwMeterMinColor;             // unused: colour of the throw meter at no power
    public Color throwMeterTargetColor;          // unused: colour of the throw meter at the receiver's distance
    public Color throwMeterMaxColor;             // unused: colour of the throw meter at full power
    public float chargeThrowAngle = 30;          // angle of a throw when aiming begins, in degrees
    public float chargeThrowAngleMin = 10;       // least angle of a throw, in degrees
    public float chargeRateAngle;                // change of the angle while aiming, in degrees a second
    public float oriChargeRateAngle;             // unused: chargeRateAngle at the last restart of play

    // --- Gravity and helmets ---

    public float gravityMultiplier = 1;          // gravity of the ball, relative to that of other objects
    public int HelmetKnockOffChance = 10;        // chance that a tackle knocks off the helmet, in percent
    public bool hideKnockedOffHelmets;           // lets lost helmets disappear
    public float knockedOffHelmetsHidePreDelay;  // seconds until a lost helmet begins to shrink
    public float knockedOffHelmetsHideTime;      // seconds in which a lost helmet shrinks to nothing
    public float HelmetWeight = 0.1f;            // unused: mass of a lost helmet
    public Vector2 helmetKnockOffXVelocityRange; // least and greatest speed of a lost helmet along the field
    public Vector2 helmetKnockOffYVelocityRange; // least and greatest upward speed of a lost helmet
}
