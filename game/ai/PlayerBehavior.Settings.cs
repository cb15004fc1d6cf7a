namespace FumbleStar;

/// <remarks>Settings of the character's behaviour tree: the role from the stadium's settings, and the difficulty of the match.</remarks>
public sealed partial class PlayerBehavior
{
    private static readonly OrderedDictionary<string, RecordMember> DifficultyColumns = RecordMember.GetMembers(typeof(BehaviourSettings));

    /// <summary>
    /// Quarter of the field in which a character should collect the ball, for each <see cref="PlayerPosition"/> from full back to wide
    /// receiver. Quarter 1 is at the team's own end, 4 at the opponents' end. Has no effect, as no behaviour tree reads it.
    /// </summary>
    private static readonly int[] BallQuartersByPosition = [1, 2, 3, 3, 4];

    private LevelSettings.AIRole role = new();

    public int playerZone { get; private set; } // index of the zone to go to when there is nothing else to do
    public int ballCollectQuarter { get; private set; } = 1;
    public int appliedDifficultySetting { get; private set; }

    /// <summary>Chance of trying a somersault, 0 to 1. Each character has a random value.</summary>
    public float flipChance { get; private set; }

    // --- The role ---

    /// <summary>Applies a role from the stadium's settings. Null keeps the current role.</summary>
    public void SetAIRoleSettings(LevelSettings.AIRole? newRole)
    {
        if (newRole is null) return;
        role = newRole;
        (playerZone, ballCollectQuarter) = (role.defaultZone, role.ballCollectQuarter);
    }

    /// <summary>Applies the role for the character's place in the team's order along the field.</summary>
    public void SetRoleFromIndex()
    {
        if (LevelController.instance?.levelSetting is { } level) SetAIRoleSettings(RoleOfIndex(level));
        ApplyBehaviourSettings();
        RaiseRoleChanged(usingControlledBehaviour, difficultyLevel);
    }

    private LevelSettings.AIRole? RoleOfIndex(LevelSettings level) => playerIndex switch
    {
        0 => level.dynamicPlayer1Role,
        1 => level.dynamicPlayer2Role,
        2 => level.dynamicPlayer3Role,
        _ => null,
    };

    private static LevelSettings.AIRole? RoleOf(PlayerPosition position, LevelSettings? level) => position switch
    {
        PlayerPosition.FullBack => level?.fullBackRole,
        PlayerPosition.QuarterBack => level?.quarterBackRole,
        PlayerPosition.Centre => level?.centerRole,
        PlayerPosition.OffensiveGuard => level?.offensiveGuardRole,
        PlayerPosition.WideReceiver => level?.wideReceiverRole,
        _ => null,
    };

    // --- The difficulty ---

    /// <summary>
    /// Writes the role and a difficulty level into the tree's variables, and the difficulty's modifiers into the character's stats.
    /// </summary>
    /// <param name="difficultySetting">Difficulty level; −1 for the character's own.</param>
    public void ApplyBehaviourSettings(int difficultySetting = -1)
    {
        appliedDifficultySetting = difficultySetting < 0 ? difficultyLevel : difficultySetting;
        WriteRoleVariables();
        if (LevelController.instance?.BehaviourSettingsAt(appliedDifficultySetting) is not { } settings) return;

        foreach (var (name, column) in DifficultyColumns) SetVariableIfExists(name, column.Get(settings)!);
        flipChance = GameRandom.Range(settings.FlipChanceMin, settings.FlipChanceMax);
        SetVariableIfExists("FlipChance", flipChance);
        SetVariableIfExists("FlipTimeVariation", settings.FlipTimeMaximumVariation);
        SetVariableIfExists("TrackingChance", settings.TrackPlayerChance);

        (minTrackTime, maxTrackTime) = (settings.TrackPlayerMinTime, settings.TrackPlayerMaxTime);
        (hangBackChance, maxHangBackTime) = (settings.HangBackChance, settings.MaximumHangBackTime);
        (minHangBackXPosition, maxHangBackXPosition) = (settings.MinHangBackXPosition, settings.MaxHangBackXPosition);

        ModifyStats(LevelController.instance.HasUser(team2) ? new BehaviourSettings() : settings);
    }

    /// <summary>Sets the points that the difficulty adds to the character's stats. Characters of a user's team get none.</summary>
    private void ModifyStats(BehaviourSettings settings)
    {
        thisPlayer.speedModifier = settings.SpeedModifier;
        thisPlayer.strengthModifier = settings.StrengthModifier;
        thisPlayer.agilityModifier = settings.AgilityModifier;
        thisPlayer.controlModifier = settings.ControlModifier;
        thisPlayer.staminaModifier = settings.StaminaModifier;
        thisPlayer.standUpTimeReduction = settings.StandUpTimeReduction;
    }

    private void WriteRoleVariables()
    {
        SetVariableIfExists("PlayerZone", playerZone);
        SetVariableIfExists("BallCollectQuarter", ballCollectQuarter);
        SetVariableIfExists("DefensiveZone", role.defensiveZone);
        SetVariableIfExists("EnableDefense", role.enableDefenseMode);
        SetVariableIfExists("DefensiveBallMinPosition", role.defensiveBallMinPosition);
        SetVariableIfExists("DefenseRequiresEnemyPossession", role.defenseRequiresEnemyPossession);
        SetVariableIfExists("OffensiveZone", role.offensiveZone);
        SetVariableIfExists("EnableOffense", role.enableOffenseMode);
        SetVariableIfExists("OffensiveBallMinPosition", role.offensiveBallMinPosition);
        SetVariableIfExists("OffenseRequiresTeamPossession", role.offenseRequiresTeamPossession);
    }

    /// <summary>Sets a variable of the tree. Returns false if the tree doesn't declare it with the value's type.</summary>
    public bool SetVariableIfExists(string name, object value) => behaviorTree.Variables.Set(name, value);
}
