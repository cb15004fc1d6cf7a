namespace FumbleStar;

/// <summary>
/// A block of seats. It lets people in until it is as full as the stadium, moves them, and knows who sits where.
/// <list type="number">
/// <item>Wake: remembers its size</item>
/// <item>Start: asks the stadium who comes, and lets them in</item>
/// <item>Frame: people come and go with the fill, then move in their mood's beat</item>
/// </list>
/// </summary>
public sealed class SpriteCrowdController : Component
{
    private const int Nobody = -1;

    /// <summary>Who comes; null for those of the stadium.</summary>
    public CrowdModel? crowdModel;

    /// <summary>The share of the seats that are taken, 0 to 100.</summary>
    public int fillPercentage = 100;

    public bool drawOnStart;

    /// <summary>A seat with its sprite renderer.</summary>
    public Template seatTemplate = null!;

    /// <summary>Nobody sits behind somebody who looks the same.</summary>
    public bool preventInlineRepeats = true;

    public int rowCount;
    public float rowZSpacing, rowYSpacing; // each row is so much farther back and higher
    public int columnCount;
    public float columnXSpacing;
    public int[] aisleColumnIndices = [];  // counted from 1
    public float aisleWidth;

    public CrowdGroup.CrowdState currentState;

    /// <summary>People move.</summary>
    public bool active = true;

    public CrowdBeat normalBeat = new(), cheeringBeat = new();

    private int prevFillPercentage = Nobody;

    /// <summary>The kinds of fans for which there is still room.</summary>
    private List<CrowdGroup> crowdGroups = [];

    /// <summary>All seats in the order in which they are taken.</summary>
    private readonly List<CrowdRenderer> shuffledRows = [];

    /// <summary>What sits in each column of the row before.</summary>
    private readonly List<int> prevRowGroupIndices = [];

    private CrowdDance dance = null!;

    public IReadOnlyList<CrowdRenderer> Seats => shuffledRows;

    protected override void OnWake()
    {
        dance = new CrowdDance(Transform, normalBeat, cheeringBeat);
        normalBeat.DrawTimes(World.ShowChance);
    }

    protected override void OnStart()
    {
        crowdModel ??= CrowdController.instance?.crowdModel;
        if (drawOnStart && crowdModel is { crowdGroups.Count: > 0 }) DrawBlock();
    }

    protected override void OnFrame()
    {
        if (fillPercentage != prevFillPercentage) FillPercentChanged();
        if (active && dance.Advance(currentState, Clock.Delta, World.ShowChance)) NextFrame();
    }

    public void NextFrame()
    {
        foreach (var seat in shuffledRows) seat.NextFrame(currentState == CrowdGroup.CrowdState.Cheering);
    }

    /// <summary>Lets as many people in as the fill allows.</summary>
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
        // A list of its own: full kinds leave it.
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
            SeatSomebody(seat, column);
            shuffledRows.Insert(World.ShowChance.Range(0, Math.Max(1, shuffledRows.Count)), seat);
            x += columnXSpacing;
        }
    }

    private void SeatSomebody(CrowdRenderer seat, int column)
    {
        while (prevRowGroupIndices.Count <= column) prevRowGroupIndices.Add(Nobody);
        prevRowGroupIndices[column] = AssignGroupToRenderer(prevRowGroupIndices[column], seat);
    }

    /// <summary>Chooses who sits there; when all kinds have come in full number, the seat stays empty.</summary>
    /// <param name="prevRowGroupIndex">The kind that sits before it.</param>
    /// <returns>The chosen kind's place in the list at that moment.</returns>
    public int AssignGroupToRenderer(int prevRowGroupIndex, CrowdRenderer crowdRenderer)
    {
        while (crowdGroups.Count > 0)
        {
            var index = World.ShowChance.Range(0, crowdGroups.Count);
            if (index == prevRowGroupIndex && preventInlineRepeats && crowdGroups.Count > 1) continue;
            var group = crowdGroups[index];
            if (CrowdController.instance is { } stadium && !stadium.HasRoomFor(group))
            {
                crowdGroups.RemoveAt(index);
                continue;
            }
            crowdRenderer.Take(group);
            return index;
        }
        return Nobody;
    }
}
