namespace CharacterAI;

/// <summary>Rules for one character. Every frame, all actions whose conditions hold are performed.</summary>
public sealed class AIBehaviour
{
    public string name = "";
    public List<StoredVariable> storedVariables = [];
    public List<ActionGroup> actionGroups = [];
}

/// <summary>Actions that are considered only while all conditions of the group hold. A group without conditions never runs.</summary>
public sealed class ActionGroup
{
    public string name = "";
    public List<ConditionalComparison> conditions = [];
    public List<ConditionalAction> actions = [];
}

public enum ActionType { None = 0, RunToPosition = 1, RunToBall = 2, Jump = 3, Tackle = 4, ChargeThrow = 5, QuickThrow = 6 }

/// <summary>An action with conditions of its own. An action without conditions is never performed.</summary>
public sealed class ConditionalAction
{
    public string name = "";
    public int triggeredCount;
    public List<ConditionalComparison> conditions = [];
    public ActionType actionType;
    public AIAction? action;
}

public enum AIVariableType { Float = 0, Int = 1, Vector2 = 2, Vector3 = 3, String = 4, PlayerState = 5 }

/// <summary>Named value. Its type says which field holds the value.</summary>
public class StoredVariable
{
    public string name = "";
    public AIVariableType type;
    public float floatValue;
    public bool boolValue;
    public int intValue;
    public string stringValue = "";
    public Vector2 vector2Value;
    public Vector3 vector3Value;
    public GameState gameStateValue;
    public PlayerState playerStateValue;
}

/// <summary>Argument of an action. It holds a value itself, or names a stored variable.</summary>
public sealed class AIVariable : StoredVariable
{
    public bool useStoredVariable;
    public string storedVariableName = "";
}
