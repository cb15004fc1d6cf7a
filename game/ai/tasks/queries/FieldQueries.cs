namespace FumbleStar;

/// <summary>
/// Stores the quarter in which an object is: 1 is at the team's own end, 4 at the end that it attacks. Behind the ends, the number is lower
/// than 1 or higher than 4.
/// </summary>
public sealed class GetFieldQuarterFromObject : ConditionalTask
{
    public Shared<int> storeValue = 0, teamNumber = 0;
    public Shared<SceneObject?> targetObject = new();

    protected override TaskResult Play()
    {
        if (targetObject.Value.OrNull() is not { } target) return TaskResult.Failure;
        storeValue.Value = FieldQuarters.Of(XOf(target), FieldQuarters.LengthBetweenEnds(levelController), teamNumber);
        return TaskResult.Success;
    }
}

/// <summary>Stores the quarter of an x position. Behind the ends, the nearest quarter counts.</summary>
public sealed class GetFieldQuarterFromXPos : ConditionalTask
{
    public Shared<int> storeValue = 0, teamNumber = 0;
    public Shared<float> xPosition = 0;

    protected override TaskResult Play()
    {
        storeValue.Value = Math.Clamp(FieldQuarters.Of(xPosition, levelController.fieldLength, teamNumber), 1, 4);
        return TaskResult.Success;
    }
}

/// <summary>Base of tasks that store a random x between two limits.</summary>
public abstract class RandomPointQuery : ConditionalTask
{
    public Shared<float> storeValue = 0;
    public Shared<int> teamNumber = 0;
    public Shared<bool> onlySetIfZero = false; // if true, the stored place changes only after the tree has set it to 0

    protected override bool CanBeRepeated => false;

    /// <param name="range">Least and greatest x as team 1 sees them.</param>
    protected TaskResult StoreRandomX(Vector2 range)
    {
        if (onlySetIfZero && storeValue != 0) return TaskResult.Success;
        float x;
        do x = GameRandom.Range(range);
        while (onlySetIfZero && x == 0 && range.X != range.Y); // not 0, which would mean that nothing is stored yet
        storeValue.Value = teamNumber == 2 ? -x : x;
        return TaskResult.Success;
    }
}

public sealed class GetRandomPointInQuarter : RandomPointQuery
{
    public Shared<int> quarterIndex = 0;

    protected override TaskResult Play()
    {
        var quarter = levelController.fieldLength / 4;
        return StoreRandomX(new Vector2(quarterIndex - 3, quarterIndex - 2) * quarter);
    }
}

/// <summary>Stores a random x in a zone. Fails if the zone doesn't exist.</summary>
public sealed class GetRandomPointInZone : RandomPointQuery
{
    public Shared<int> zoneIndex = 0;

    protected override TaskResult Play() =>
        TeamStates.instance?.ZoneOf(zoneIndex, teamNumber: 1) is { } zone ? StoreRandomX(zone) : TaskResult.Failure;
}
