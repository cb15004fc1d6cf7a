namespace FumbleStar;

/// <summary>Where a character plays.</summary>
public enum PlayerPosition { Unassigned = 0, FullBack = 1, QuarterBack = 2, Centre = 3, OffensiveGuard = 4, WideReceiver = 5 }

/// <summary>How the computer plays one character: its role, and how good it is.</summary>
public sealed class PlayerBehavior : Component
{
    public PlayerController thisPlayer = null!;

    /// <summary>What steers the character; switched off while nobody or the user does.</summary>
    public Component? behaviorTree;

    public bool team2;
    public int playerIndex;     // place within the team
    public int difficultyLevel; // number of the settings that apply

    public PlayerPosition playerPosition { get; private set; }
    public Play.PlayerType playerType { get; private set; }

    /// <summary>Waits in its own half while the ball is in the other.</summary>
    public bool hangBack { get; private set; }

    /// <summary>What it is up to, for us to read.</summary>
    public string currentAction { get; private set; } = "";

    public void AssignRole(PlayerPosition position, Play.PlayerType type)
    {
        playerPosition = position;
        playerType = type;
    }

    /// <param name="level">−1 for the character's own level.</param>
    public void ApplyBehaviourSettings(int level = -1)
    {
        if (LevelController.instance?.BehaviourSettingsAt(level < 0 ? difficultyLevel : level) is not { } settings) return;
        thisPlayer.speedModifier = settings.SpeedModifier;
        thisPlayer.strengthModifier = settings.StrengthModifier;
        thisPlayer.agilityModifier = settings.AgilityModifier;
        thisPlayer.controlModifier = settings.ControlModifier;
        thisPlayer.staminaModifier = settings.StaminaModifier;
        thisPlayer.standUpTimeReduction = settings.StandUpTimeReduction;
    }

    public void SetCurrentActionMessage(string message) => currentAction = message;
    public void TriggerHangBack(bool wanted) => hangBack = wanted;
}
