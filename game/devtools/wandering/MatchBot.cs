namespace FumbleStar;

/// <summary>Plays matches as the simulated user: sensibly, with random keys or not at all, to the end or until he gives up.</summary>
internal sealed class MatchBot(SimulatedSession session, UserHabits habits)
{
    private enum Style { Plays, PlaysWell, Fumbles, PressesAll, Waits }

    private static readonly Key[] keys =
    [
        Key.Left, Key.Right, Key.Space, Key.X, Key.Up, Key.Down, Key.A, Key.D, Key.W, Key.F, Key.K, Key.Enter, Key.Digit1, Key.Digit2, Key.Digit3, Key.LeftControl, Key.RightShift,
    ];

    private static readonly Key[] padKeys =
    [
        Key.PadLeft, Key.PadRight, Key.PadSouth, Key.PadWest, Key.PadNorth, Key.PadEast, Key.PadRightShoulder, Key.PadRightTrigger, Key.PadLeftStickLeft, Key.PadLeftStickRight,
    ];

    private readonly HashSet<Key> held = [];
    private readonly Dictionary<int, Vector2> fingers = []; // places of fingers that are down, by their numbers
    private readonly VirtualHand hand = new(session.World, session.RunFor, habits.Device);
    private LevelController? match;
    private KeyboardPlayer? player;
    private Style style;
    private double givesUpAt; // when the user gives up
    private WinningTeam? winner; // set if the match is decided at the kick-off, so that short runs see more results
    private bool isOver;

    public int Matches { get; private set; }

    private SeededRandom Random => session.Random;

    /// <summary>True if there is a match to play now: not over, not paused, and not covered by a popup.</summary>
    public static bool CanPlay => SimulatedSession.Match is { gameState: not GameState.gameEnd } match && !match.World.Clock.Paused && MenuPopupManager.instance?.TopPopup is null;

    /// <summary>Plays for a moment.</summary>
    public void Play()
    {
        if (match != SimulatedSession.Match || isOver) StartMatch();
        if (winner is { } better && DecidedMatch.CanEnd) Decide(better);
        else if (session.Now > givesUpAt) GiveUp();
        else if (player is not null) session.RunFor(1, player);
        else if (style == Style.Waits) session.RunFor(1);
        else if (habits.Device is Device.Mouse or Device.Touch) Touch();
        else PressRandomKeys(habits.Device == Device.Keyboard ? keys : padKeys);
        if (!CanPlay) ReleaseAll();
        isOver = SimulatedSession.Match is { gameState: GameState.gameEnd };
    }

    private void Decide(WinningTeam better)
    {
        session.LogAction($"{better} wins");
        DecidedMatch.End(better);
        winner = null;
        session.RunFor(1);
    }

    private void StartMatch()
    {
        match = SimulatedSession.Match!;
        Matches++;
        style = Random.Pick(Enum.GetValues<Style>());
        var canEnd = match is { GameType: not GameType.LocalMultiplayer, miniGameMode: false } && style != Style.Waits;
        var playTime = canEnd && Random.NextBool(habits.Loyalty) ? float.PositiveInfinity : Random.Range(10f, 120f);
        givesUpAt = session.Now + playTime;
        winner = match.miniGameMode || Random.NextBool(0.5f) ? null : Random.NextBool(0.7f) ? WinningTeam.Player1 : WinningTeam.Player2;
        player = style switch
        {
            Style.Plays or Style.PlaysWell when match.miniGameMode => new KeyboardPlayer(session.World, BallHabit.Wild), // small games have other goals, so random keys must do
            Style.Plays => new KeyboardPlayer(session.World, BallHabit.Any),
            Style.PlaysWell => new KeyboardPlayer(session.World, BallHabit.Skilled),
            _ => null,
        };
        session.LogAction($"{style} for {playTime:0} seconds");
    }

    private void GiveUp()
    {
        ReleaseAll();
        givesUpAt = session.Now + 20; // tries again later, if the match can't be left now
        session.LogAction("has had enough");
        hand.Pause();
        session.RunFor(0.5);
        foreach (var answer in (string[])["CONCEDE", "YES"])
        {
            if (hand.Find(answer) is not { } button) return;
            session.LogAction(answer);
            hand.TryPress(button);
            session.RunFor(0.5);
        }
    }

    private void PressRandomKeys(Key[] choice)
    {
        if (style == Style.PressesAll)
        {
            session.LogAction("presses all");
            foreach (var key in choice) Press(key);
            session.RunFor(Random.Range(0.1f, 1f));
            ReleaseAll();
        }
        else
        {
            var key = Random.Pick(choice);
            session.LogAction(held.Contains(key) ? $"lets {key} go" : $"{key}");
            if (!held.Contains(key)) Press(key);
            else Release(key);
        }
        session.RunFor(Random.Range(0, 0.4f));
    }

    private void Press(Key key)
    {
        if (held.Add(key)) session.World.Input.Push(InputEvent.Press(key));
    }

    private void Release(Key key)
    {
        if (held.Remove(key)) session.World.Input.Push(InputEvent.Release(key));
    }

    /// <summary>Puts a finger on a button, or takes it away.</summary>
    private void Touch()
    {
        var finger = habits.Device == Device.Mouse ? 0 : Random.Range(1, 4);
        if (fingers.Remove(finger, out var place)) session.World.Input.Push(InputEvent.PointerUp(place, finger));
        else
        {
            var buttons = session.World.FindComponents<InterfaceComponent>().FindAll(static thing => thing is TouchButton or Button { IsUsable: true });
            place = buttons.Count > 0 && Random.NextBool(0.9f) ? VirtualHand.BoundsOf(Random.Pick(buttons).RectTransform).Center : new Vector2(Random.Value, Random.Value) * session.World.Screen;
            session.LogAction($"finger {finger} at {Vector2.Round(place)}");
            fingers[finger] = place;
            session.World.Input.Push(InputEvent.PointerMove(place, finger));
            session.World.Input.Push(InputEvent.PointerDown(place, finger));
        }
        session.RunFor(Random.Range(0, 0.4f));
    }

    public void ReleaseAll()
    {
        player?.ReleaseAll();
        foreach (var key in held.ToArray()) Release(key);
        foreach (var (finger, place) in fingers) session.World.Input.Push(InputEvent.PointerUp(place, finger));
        fingers.Clear();
    }
}
