namespace Orvane.Utilities;

/// <summary>Holds two objects for a tool that lists their differences.</summary>
public sealed class ObjectComparitor : Component
{
    public enum ComparisonOutputMode { AllComparisons = 0, OnlyDifferences = 1 }

    public SceneObject? objectA;
    public SceneObject? objectB;
    public ComparisonOutputMode outputMode;
}
