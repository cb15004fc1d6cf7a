namespace FumbleStar;

/// <summary>
/// A block of seats. Creates the fans, shows as many of them as the attendance asks for, and animates them.
/// <list type="number">
/// <item>Wake: stores its scale</item>
/// <item>Start: creates the seats, with the fans of the stadium</item>
/// <item>Frame: applies a changed attendance, then animates the fans</item>
/// </list>
/// </summary>
public sealed class SpriteCrowdController : Component
{
    private const int NoGroup = -1;

    /// <summary>Kinds of fans; null for those of the stadium.</summary>
    public CrowdModel? crowdModel;

    /// <summary>Percentage of taken seats.</summary>
    public int fillPercentage = 100;

    public bool drawOnStart;

    /// <summary>Template of a seat, with a <see cref="CrowdRenderer"/>.</summary>
    public Template seatTemplate = null!;

    /// <summary>True if the fans on two seats one behind the other must be of different kinds.</summary>
    public bool preventInlineRepeats = true;

    public int rowCount;
    public float rowZSpacing, rowYSpacing; // half the offset from one row to the next, because it is applied twice
    public int columnCount;
    public float columnXSpacing;
    public int[] aisleColumnIndices = [];  // columns that are aisles, counted from 1
    public float aisleWidth;

    public CrowdGroup.CrowdState currentState;

    /// <summary>True if the fans are animated.</summary>
    public bool active = true;

    public CrowdBeat normalBeat = new(), cheeringBeat = new();

    private int prevFillPercentage = -1; // percentage that the seats show; -1 before the first frame

    /// <summary>Kinds of fans that can still be picked. Those that have reached their maximum are removed.</summary>
    private List<CrowdGroup> crowdGroups = [];

    /// <summary>All seats in random order. At a lower attendance, only the first ones of the list show their fans.</summary>
    private readonly List<CrowdRenderer> shuffledRows = [];

    /// <summary>For each column, the kind of the fan in the previous row, as an index in crowdGroups; -1 if there is none.</summary>
    private readonly List<int> prevRowGroupIndices = [];

    private CrowdAnimation animation = null!;

    public IReadOnlyList<CrowdRenderer> Seats => shuffledRows;

    protected override void OnWake()
    {
        animation = new CrowdAnimation(Transform, normalBeat, cheeringBeat);
        normalBeat.PickTimes(World.CosmeticRandom);
    }

    protected override void OnStart()
    {
        crowdModel ??= CrowdController.instance?.crowdModel;
        if (drawOnStart && crowdModel is { crowdGroups.Count: > 0 }) DrawBlock();
    }

    protected override void OnFrame()
    {
        if (fillPercentage != prevFillPercentage) FillPercentChanged();
        if (active && animation.Advance(currentState, Clock.Delta, World.CosmeticRandom)) NextFrame();
    }

    public void NextFrame()
    {
        foreach (var seat in shuffledRows) seat.NextFrame(currentState == CrowdGroup.CrowdState.Cheering);
    }

    /// <summary>Shows fans on fillPercentage percent of the seats, and hides the others.</summary>
    public void FillPercentChanged()
    {
        prevFillPercentage = fillPercentage;
        var taken = (int)MathF.Round(shuffledRows.Count * fillPercentage / 100f);
        for (var i = 0; i < shuffledRows.Count; i++) shuffledRows[i].Object.SetActive(i < taken);
    }

    // --- The seats ---

    public void DrawBlock()
    {
        shuffledRows.Clear();
        prevRowGroupIndices.Clear();
        Object.DestroyChildren();
        var block = new SceneObject("Block", Transform);
        // A copy, because groups that have reached their maximum are removed from it.
        crowdGroups = [.. crowdModel?.crowdGroups ?? []];
        if (crowdGroups.Count == 0) return;
        for (var row = 0; row < rowCount; row++) DrawRow(block.Transform, row);
        FillPercentChanged();
    }

    private void DrawRow(Transform block, int number)
    {
        var step = new Vector3(0, number * rowYSpacing, number * rowZSpacing);
        var row = new SceneObject($"Row {number}", block);
        row.Transform.LocalPosition = step;
        var x = 0f;
        for (var column = 0; column < columnCount; column++)
        {
            var aisles = aisleColumnIndices.Count(aisle => aisle == column + 1);
            x += aisles * aisleWidth;
            if (aisles > 0) continue;
            var seat = seatTemplate.Spawn<CrowdRenderer>(row.Transform);
            seat.Transform.LocalPosition = step with { X = x };
            FillSeat(seat, column);
            shuffledRows.Insert(World.CosmeticRandom.Range(0, Math.Max(1, shuffledRows.Count)), seat);
            x += columnXSpacing;
        }
    }

    private void FillSeat(CrowdRenderer seat, int column)
    {
        while (prevRowGroupIndices.Count <= column) prevRowGroupIndices.Add(NoGroup);
        prevRowGroupIndices[column] = AssignGroupToRenderer(prevRowGroupIndices[column], seat);
    }

    /// <summary>Picks a random group for a seat. The seat stays empty if all groups have reached their maximum.</summary>
    /// <param name="prevRowGroupIndex">Index in crowdGroups of the group picked for the seat in the previous row; -1 for none.</param>
    /// <returns>Index of the picked group in crowdGroups, or -1.</returns>
    public int AssignGroupToRenderer(int prevRowGroupIndex, CrowdRenderer crowdRenderer)
    {
        while (crowdGroups.Count > 0)
        {
            var index = World.CosmeticRandom.Range(0, crowdGroups.Count);
            if (index == prevRowGroupIndex && preventInlineRepeats && crowdGroups.Count > 1) continue;
            var group = crowdGroups[index];
            if (CrowdController.instance is { } stadium && !stadium.TryAddFan(group))
            {
                crowdGroups.RemoveAt(index);
                continue;
            }
            crowdRenderer.Take(group);
            return index;
        }
        return NoGroup;
    }
}
