namespace Tools;

/// <summary>
/// Plays matches for a simulated user: like a beginner or a skilled player, with all kinds of moves, with random input, or without any
/// input. Plays to the end, or gives up earlier.
/// </summary>
internal sealed class MatchBot(SimulatedSession session, UserHabits habits)
{
    private enum Style { Beginner, Skilled, AllMoves, RandomInput, AllKeysAtOnce, NoInput }

    private static readonly Key[] keys =
    [
        Key.Left, Key.Right, Key.Space, Key.X, Key.Up, Key.Down, Key.A, Key.D, Key.W, Key.F, Key.K, Key.Enter,
        Key.Digit1, Key.Digit2, Key.Digit3, Key.LeftControl, Key.RightShift,
    ];

    private static readonly Key[] padKeys =
    [
        Key.PadLeft, Key.PadRight, Key.PadSouth, Key.PadWest, Key.PadNorth, Key.PadEast,
        Key.PadRightShoulder, Key.PadRightTrigger, Key.PadLeftStickLeft, Key.PadLeftStickRight,
    ];

    private readonly HashSet<Key> held = [];
    private readonly Dictionary<int, Vector2> fingers = []; // positions of the fingers on the touch screen, by the finger's number
    private readonly SimulatedInput input = new(session.World, session.RunFor, habits.Device);
    private LevelController? match;
    private KeyboardPlayer[] players = []; // empty if another style of play sends the input
    private Style style;
    private double givesUpAt;
    private WinningTeam? winner; // if set, the match ends at its kick-off with this result, so that more result screens are tested
    private bool isOver;

    public int Matches { get; private set; }

    private SeededRandom Random => session.Random;

    /// <summary>True if a match is running that is neither over nor paused nor covered by a popup.</summary>
    public static bool CanPlay =>
        SimulatedSession.Match is { gameState: not GameState.gameEnd } match
        && !match.World.Clock.Paused
        && MenuPopupManager.instance?.TopPopup is null;

    /// <summary>Continues the match for a second or less, ends it or gives it up.</summary>
    public void Play()
    {
        if (match != SimulatedSession.Match || isOver) StartMatch();
        if (winner is { } better && InstantMatchEnd.CanEnd) Decide(better);
        else if (session.Now > givesUpAt) GiveUp();
        else if (players.Length > 0) session.RunFor(1, players);
        else if (style == Style.NoInput) session.RunFor(1);
        else if (habits.Device is Device.Mouse or Device.Touch) Touch();
        else PressRandomKeys(habits.Device == Device.Keyboard ? keys : padKeys);
        if (!CanPlay) ReleaseAll();
        isOver = SimulatedSession.Match is { gameState: GameState.gameEnd };
    }

    private void Decide(WinningTeam better)
    {
        session.LogAction($"the match ends at once: {better} wins");
        if (session.World.FindComponent<MatchObserver>() is { } observer) observer.SawAll = false;
        InstantMatchEnd.End(better);
        winner = null;
        session.RunFor(1);
    }

    private void StartMatch()
    {
        match = SimulatedSession.Match!;
        Matches++;
        style = Random.Pick(Enum.GetValues<Style>());
        var canEnd = !match.miniGameMode && style != Style.NoInput;
        var playTime = canEnd && Random.NextBool(habits.FinishedMatchShare) ? float.PositiveInfinity : Random.Range(10f, 120f);
        givesUpAt = session.Now + playTime;
        winner = match.miniGameMode || Random.NextBool(0.5f) ? null : Random.NextBool(0.7f) ? WinningTeam.Player1 : WinningTeam.Player2;
        players = style switch
        {
            // In kicking games, presses random keys, because KeyboardPlayer can only play matches.
            Style.Beginner or Style.Skilled when match.miniGameMode => CreatePlayers(BallHabit.Wild),
            Style.Beginner => CreatePlayers(BallHabit.Any),
            Style.Skilled => CreatePlayers(BallHabit.Skilled),
            Style.AllMoves => CreatePlayers(BallHabit.AllMoves),
            _ => [],
        };
        session.LogAction($"plays a match: {style}, {(float.IsFinite(playTime) ? $"for {playTime:0} seconds" : "to its end")}");
    }

    private KeyboardPlayer[] CreatePlayers(BallHabit habit)
    {
        var usesPad = habits.Device == Device.Controller;
        var first = new KeyboardPlayer(session.World, habit, usesPad: usesPad);
        return match!.IsTwoPlayer ? [first, new KeyboardPlayer(session.World, habit, team2: true, usesPad)] : [first];
    }

    private void GiveUp()
    {
        ReleaseAll();
        givesUpAt = session.Now + 20; // if the match can't be left now, tries again after 20 seconds
        session.LogAction("gives up the match");
        input.Pause();
        session.RunFor(0.5);
        foreach (var answer in (string[])["CONCEDE", "YES"])
        {
            if (input.Find(answer) is not { } button) return;
            session.LogAction(answer);
            input.TryPress(button);
            session.RunFor(0.5);
        }
    }

    private void PressRandomKeys(Key[] choice)
    {
        if (style == Style.AllKeysAtOnce)
        {
            session.LogAction("holds all keys");
            foreach (var key in choice) Press(key);
            session.RunFor(Random.Range(0.1f, 1f));
            ReleaseAll();
        }
        else
        {
            var key = Random.Pick(choice);
            session.LogAction(held.Contains(key) ? $"releases {key}" : $"holds {key}");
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

    /// <summary>Presses the mouse button or a finger on the screen, mostly on a button of the game, or releases it.</summary>
    private void Touch()
    {
        var finger = habits.Device == Device.Mouse ? 0 : Random.Range(1, 4);
        if (fingers.Remove(finger, out var place)) session.World.Input.Push(InputEvent.PointerUp(place, finger));
        else
        {
            var buttons = session.World.FindComponents<InterfaceComponent>()
                .FindAll(static thing => thing is TouchButton or Button { IsUsable: true });
            place = buttons.Count > 0 && Random.NextBool(0.9f)
                ? SimulatedInput.BoundsOf(Random.Pick(buttons).RectTransform).Center
                : new Vector2(Random.Value, Random.Value) * session.World.Screen;
            session.LogAction($"touches {Vector2.Round(place)} with finger {finger}");
            fingers[finger] = place;
            session.World.Input.Push(InputEvent.PointerMove(place, finger));
            session.World.Input.Push(InputEvent.PointerDown(place, finger));
        }
        session.RunFor(Random.Range(0, 0.4f));
    }

    /// <summary>Releases all keys and fingers.</summary>
    public void ReleaseAll()
    {
        foreach (var player in players) player.ReleaseAll();
        foreach (var key in held.ToArray()) Release(key);
        foreach (var (finger, place) in fingers) session.World.Input.Push(InputEvent.PointerUp(place, finger));
        fingers.Clear();
    }
}
