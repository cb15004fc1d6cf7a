namespace FumbleStar;

public enum SharedFloatComparisonType
{
    GreaterThan = 1, LessThan = 2, GreaterThanOrEqualTo = 3, LessThanOrEqualTo = 4, EqualTo = 5, NotEqualTo = 6,
}

public enum CheckDistanceComparisonType { GreaterThan = 1, LessThan = 2, GreaterThanOrEqualTo = 3, LessThanOrEqualTo = 4, EqualTo = 5 }
public enum PositionComparisonType { AheadOf = 1, Behind = 2 }

internal static class Comparing
{
    public static bool Holds(this SharedFloatComparisonType comparison, float a, float b) => comparison switch
    {
        SharedFloatComparisonType.GreaterThan => a > b,
        SharedFloatComparisonType.LessThan => a < b,
        SharedFloatComparisonType.GreaterThanOrEqualTo => a >= b,
        SharedFloatComparisonType.LessThanOrEqualTo => a <= b,
        SharedFloatComparisonType.EqualTo => a == b,
        SharedFloatComparisonType.NotEqualTo => a != b,
        _ => false,
    };
}

public sealed class SharedFloatComparison : ConditionalTask
{
    public Shared<float> variableA = 0, variableB = 0;
    public SharedFloatComparisonType comparisonType = SharedFloatComparisonType.GreaterThan;

    protected override TaskResult Play() => ToResult(comparisonType.Holds(variableA, variableB));
}

/// <summary>Compares the absolute difference of two values with a third value.</summary>
public sealed class CompareDifference : ConditionalTask
{
    public Shared<float> variableA = 0, variableB = 0, comparisonValue = 0;
    public SharedFloatComparisonType comparisonType = SharedFloatComparisonType.GreaterThan;

    protected override TaskResult Play() => ToResult(comparisonType.Holds(MathF.Abs(variableA - variableB), comparisonValue));
}

/// <summary>Compares the distance to an object along the field with a value.</summary>
public sealed class CheckDistance : ConditionalTask
{
    public Shared<SceneObject?> otherObject = new();
    public CheckDistanceComparisonType comparisonType;
    public Shared<float> distanceValue = 0;
    public bool checkOnChildTransforms; // use the position of the object's first child

    protected override TaskResult Play() => ToResult(
        otherObject.Value.OrNull() is { } other
        && ((SharedFloatComparisonType)comparisonType).Holds(MathF.Abs(XOf(other, checkOnChildTransforms) - ThisX), distanceValue));
}

/// <summary>Tests whether place A lies ahead of place B, or behind it, in the direction in which a team attacks.</summary>
public sealed class ComparePosition : ConditionalTask
{
    public Shared<float> positionA = 0, positionB = 0;
    public Shared<int> teamNumber = 0;
    public PositionComparisonType comparisonType = PositionComparisonType.AheadOf;

    protected override TaskResult Play()
    {
        var lead = teamNumber == 2 ? positionB - positionA : positionA - positionB;
        return ToResult(comparisonType switch
        {
            PositionComparisonType.AheadOf => lead > 0,
            PositionComparisonType.Behind => lead < 0,
            _ => false,
        });
    }
}

/// <summary>Succeeds with the given chance: never at 0, always at 1.</summary>
public sealed class CompareRandom : ConditionalTask
{
    public Shared<float> value = 0;

    protected override bool CanBeRepeated => false;
    protected internal override bool FailureLasts => true;
    protected override TaskResult Play() => ToResult(GameRandom.NextBool(value));
}
