using Orvane.Audio;

namespace FumbleStar;

/// <summary>
/// The road of a championship: a stone for each stage, the user's figure that hops along them, and a duck that turns towards the figure.
/// </summary>
public sealed class ChampionshipRoad : InterfaceComponent
{
    // HopHeight is in pixels, all others in seconds. The user's figure starts to walk after WalkDelay, and each hop takes HopTime. After
    // the last hop, IsWalking stays true for ArrivalPause, or for TrophyTime at the trophy. The duck beside the road turns towards the
    // figure within DuckTime.
    private const float HopTime = 0.35f, HopHeight = 90, WalkDelay = 0.6f, ArrivalPause = 0.7f, TrophyTime = 2.5f, DuckTime = 0.3f;

    /// <summary>Where the figure stands in front of the trophy, in pixels of a 1920 x 1080 screen.</summary>
    private static readonly Vector2 end = new(1560, 330);

    /// <summary>
    /// Positions from the screen's layout that define the road's curve. The stages of each championship are spread evenly along it.
    /// </summary>
    private static readonly Vector2[] curvePoints =
        [.. DrawnLine.Read("championship/stones").Rows.Select(static line => line.Corner + line.Size / 2)];

    private readonly List<ChampionshipStageController> stages = [];
    private readonly List<Button> stones = [];
    private DrawnPart page = null!;
    private RectTransform user = null!, duck = null!;
    private int duckDirection = 1; // 1 to the right, -1 to the left
    private int goal;
    private Routine? walk;

    public IReadOnlyList<ChampionshipStageController> Stages => stages;

    /// <summary>Index of the stage on which the figure stands. Equals the number of stages when the championship is won.</summary>
    public int Reached { get; private set; }

    public bool IsAtEnd => Reached >= stages.Count;

    /// <summary>True while the figure is about to walk or walks, and for a moment after its arrival.</summary>
    public bool IsWalking => walk is { Done: false };

    /// <summary>Raised when a championship is shown, and when the figure reaches another stage.</summary>
    public readonly Listeners Moved = new();

    /// <summary>Raised with a stage's index: Highlighted when its stone gets the pointer or focus, Pressed when it is pressed.</summary>
    public readonly Listeners<int> Highlighted = new(), Pressed = new();

    /// <param name="page">Must have a box "stones", a figure "user" and a picture "duck".</param>
    public static ChampionshipRoad AddTo(DrawnPart page) => page.Object.AddComponent<ChampionshipRoad>(road =>
    {
        (road.page, road.duck) = (page, page.Picture("duck").RectTransform);
        road.user = (RectTransform)page.Figure("user").Transform.Parent!;
        page["stones"].Clear();
    });

    /// <summary>
    /// Shows the stages of a championship as stones, with the user's figure on one of them. Can show a duck beside the road.
    /// </summary>
    public void ShowChampionship(Championship championship, int reached, bool hasDuck)
    {
        (Reached, goal) = (reached, reached);
        duck.Object.SetActive(hasDuck);
        page["stones"].Clear();
        stages.Clear();
        stones.Clear();
        var all = ItemCollection.Instance.ChampionshipStages.Of(championship.Id);
        for (var i = 0; i < all.Length; i++) AddStone(all, i);
        for (var i = 0; i < stones.Count; i++)
        {
            stones[i].NeighbourLeft = stones[Math.Max(0, i - 1)];
            stones[i].NeighbourRight = stones[Math.Min(stones.Count - 1, i + 1)];
            stones[i].NeighbourDown = page.Button("play");
        }
        UpdateStages();
        PlaceFigure(PlaceOf(Reached));
    }

    private void AddStone(ChampionshipStage[] all, int number)
    {
        var stage = all[number];
        var place = Widgets.Box(page["stones"].Box, $"stage-{number + 1}");
        place.SetSize(new Vector2(140, 110));
        place.Anchored(Anchors.UpperLeft);
        var middle = MiddleOf(number, all.Length);
        place.AnchoredPosition = middle with { Y = -middle.Y };
        stages.Add(place.Object.AddComponent<ChampionshipStageController>(card =>
        {
            card.championshipStage = stage;
            card.stageIndex = all[..(number + 1)].Count(other => other.StageType == stage.StageType);
            card.stageCount = all.Count(other => other.StageType == stage.StageType);
        }));
        var ring = Widgets.Picture(place, "ring-upright").FillingParent(new Padding(-8, -8, -8, -8));
        (ring.CatchesPointers, ring.Object.Name) = (false, "Ring");
        ring.Transform.SetAsFirstSibling();
        Widgets.PointerCatcher(place);
        stones.Add(Widgets.AddControl<Button>(place.Object, button =>
        {
            button.Looks.Add(Widgets.RingLook(ring.Object));
            button.Looks.Add(new HighlightCallback(() => Highlighted.Invoke(number)));
            button.Clicked.Add(() => Pressed.Invoke(number));
        }));
    }

    // --- Walking ---

    /// <summary>
    /// Lets the figure hop from stage to stage, up to the given one. Begins after a short pause, when no popup covers the road.
    /// </summary>
    public void WalkTo(int stage)
    {
        if (stage == goal) return;
        goal = stage;
        RestartRoutine(ref walk, Walk());
    }

    private IEnumerator<Wait> Walk()
    {
        yield return Wait.RealSeconds(WalkDelay);
        yield return Wait.For(static () => MiniMenuController.IsUncovered);
        while (Reached < goal)
        {
            var (from, place) = (PlaceOf(Reached), PlaceOf(Reached + 1));
            var hop = World.Tweens.Value(user.Object, 0, 1, HopTime, part =>
                PlaceFigure(Vector2.Lerp(from, place, part), 4 * HopHeight * part * (1 - part)));
            yield return Wait.For(hop.OnRealTime());
            Reached++;
            AudioManager.instance?.PlayNote("stoneStep", Reached);
            UpdateStages();
        }
        yield return Wait.RealSeconds(IsAtEnd ? TrophyTime : ArrivalPause);
    }

    private void UpdateStages()
    {
        for (var i = 0; i < stages.Count; i++) stages[i].Draw(i - Reached);
        page.Button("play").NeighbourUp = stones[Math.Min(Reached, stones.Count - 1)];
        Moved.Invoke();
    }

    /// <summary>Places the figure. It is smaller farther up, as if farther away.</summary>
    private void PlaceFigure(Vector2 place, float above = 0)
    {
        const float far = 290, near = 700; // pixels from the upper edge to the far and the near end of the road
        var depth = Math.Clamp((PlaceOf(0).Y - place.Y) / (near - far), 0, 1);
        user.AnchoredPosition = place + new Vector2(0, above);
        user.LocalScale = new Vector3(float.Lerp(0.58f, 1, depth));
        TurnDuck();
    }

    private void TurnDuck()
    {
        var side = user.Position.X < duck.Position.X ? -1 : 1;
        if (side == duckDirection) return;
        duckDirection = side;
        World.Tweens.Value(duck.Object, -side, side, DuckTime, turned => duck.LocalScale = new Vector3(turned, 1, 1)).OnRealTime();
    }

    // --- Places ---

    /// <summary>Anchored position of the figure when it stands on a stage.</summary>
    private Vector2 PlaceOf(int stage)
    {
        var place = stage < stages.Count ? MiddleOf(stage, stages.Count) : end;
        var whole = (RectTransform)user.Parent!;
        var anchor = new Vector2(user.AnchorMin.X * whole.Size.X, (user.AnchorMin.Y - 1) * whole.Size.Y);
        var corner = new Vector2((whole.Size.X - 1920) / 2, -(whole.Size.Y - 1080) / 2); // the 1920 x 1080 layout is centred in the window
        return corner + new Vector2(place.X, -place.Y) - anchor;
    }

    /// <summary>Index of the stage whose stone is nearest to a window pixel; null without stages.</summary>
    public int? NearestTo(Vector2 pixel)
    {
        if (stones.Count == 0) return null;
        return Enumerable.Range(0, stones.Count)
            .MinBy(stage => Vector2.Distance(stones[stage].Transform.Position.AsVector2(), pixel));
    }

    /// <summary>Returns the middle of a stage's stone, in pixels of a 1920 x 1080 screen. The road is a Catmull-Rom spline.</summary>
    private static Vector2 MiddleOf(int stage, int count)
    {
        var curvePosition = count > 1 ? stage * (curvePoints.Length - 1f) / (count - 1) : 0;
        var from = Math.Min((int)curvePosition, curvePoints.Length - 2);
        var part = curvePosition - from;
        var (a, b) = (curvePoints[Math.Max(0, from - 1)], curvePoints[from]);
        var (c, d) = (curvePoints[from + 1], curvePoints[Math.Min(curvePoints.Length - 1, from + 2)]);
        return 0.5f * (2 * b + (c - a) * part + (2 * a - 5 * b + 4 * c - d) * part * part + (3 * b - a - 3 * c + d) * part * part * part);
    }
}
