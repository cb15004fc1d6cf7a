namespace CharacterAI;

/// <summary>Compares a property of a character with a value. Conditions that <see cref="Compare"/> doesn't support never hold.</summary>
public sealed class ConditionalComparison
{
    public enum Condition
    {
        PlayerIndex = 0,
        PlayerPosition = 1,
        PlayerState = 2,
        PlayerVelocity = 3,
        AbsPlayerVelocity = 4,
        PlayerPossession = 5,
        TeamPossession = 6,
        EnemyPossession = 7,
        NoPossession = 8,
        BallPosition = 9,
        BallVelocity = 10,
        AbsBallVelocity = 11,
        ClosestEnemyIndex = 12,
        ClosestEnemyPosition = 13,
        ClosestEnemyRange = 14,
        ClosestEnemyState = 15,
        ClosestEnemyVelocity = 16,
        AbsClosestEnemyVelocity = 17,
        ClosestEnemyPossession = 18,
        ClosestTeammateRange = 19,
        FarthestTeammateRange = 20,
        GameState = 21,
        TeamScore = 22,
        EnemyScore = 23,
    }

    public enum Comparison { EqualTo = 0, GreaterThan = 1, GreaterThanOrEqualTo = 2, LessThan = 3, LessThanOrEqualTo = 4, NotEqualTo = 5 }

    public bool enabled = true;
    public Condition condition;
    public Comparison comparison;
    public float chance = 1;
    public float floatValue;
    public bool boolValue;
    public int intValue;
    public string stringValue = "";
    public Vector3 vector3Value;
    public GameState gameStateValue;
    public PlayerState playerStateValue;

    /// <summary>Result of the last <see cref="Compare"/>.</summary>
    public bool comparisonResult;

    public bool Compare(PlayerController player) => comparisonResult = condition switch
    {
        Condition.PlayerIndex => player.behavior is { } behavior && CompareInts(behavior.playerIndex, intValue, comparison),
        Condition.PlayerPosition => CompareFloats(player.X, floatValue, comparison),
        Condition.PlayerState => ComparePlayerStates(player.state, playerStateValue, comparison),
        Condition.PlayerVelocity => CompareVector3s(player.bodyVelocity, vector3Value, comparison),
        Condition.AbsPlayerVelocity => CompareAbsVector3s(player.bodyVelocity, vector3Value, comparison),
        _ => false,
    };

    public static bool CompareInts(int a, int b, Comparison comparison) => CompareFloats(a.CompareTo(b), 0, comparison);

    public static bool CompareFloats(float a, float b, Comparison comparison) => comparison switch
    {
        Comparison.EqualTo => a == b,
        Comparison.GreaterThan => a > b,
        Comparison.GreaterThanOrEqualTo => a >= b,
        Comparison.LessThan => a < b,
        Comparison.LessThanOrEqualTo => a <= b,
        Comparison.NotEqualTo => a != b,
        _ => false,
    };

    public static bool ComparePlayerStates(PlayerState a, PlayerState b, Comparison comparison) => CompareSame(a == b, comparison);
    public static bool CompareStrings(string a, string b, Comparison comparison) => CompareSame(a == b, comparison);
    public static bool CompareBools(bool a, bool b, Comparison comparison) => CompareSame(a == b, comparison);

    /// <summary>Returns true if the comparison holds for both x and y. NotEqualTo compares the whole vectors instead.</summary>
    public static bool CompareVector3s(Vector3 a, Vector3 b, Comparison comparison) =>
        comparison == Comparison.NotEqualTo ? a != b : CompareFloats(a.X, b.X, comparison) && CompareFloats(a.Y, b.Y, comparison);

    /// <summary>
    /// Returns true if the comparison holds for the absolute values of both x and y. NotEqualTo compares the whole vectors, with their
    /// signs.
    /// </summary>
    public static bool CompareAbsVector3s(Vector3 a, Vector3 b, Comparison comparison) =>
        comparison == Comparison.NotEqualTo ? a != b : CompareVector3s(Vector3.Abs(a), Vector3.Abs(b), comparison);

    /// <summary>Compares values of types without an order. Only EqualTo and NotEqualTo can hold.</summary>
    private static bool CompareSame(bool same, Comparison comparison) => comparison switch
    {
        Comparison.EqualTo => same,
        Comparison.NotEqualTo => !same,
        _ => false,
    };
}
