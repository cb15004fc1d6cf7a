namespace FumbleStar;

/// <summary>Plays matches as the simulated user: sensibly, with random keys or not at all, to the end or until he gives up.</summary>
internal sealed class MatchBot(WanderedGame game, Temper temper)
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
    private readonly VirtualHand hand = new(game.World, game.Pass, temper.Device);
    private LevelController? match;
    private KeyboardPlayer? player;
    private Style style;
    private double givesUpAt; // when the user gives up
    private WinningTeam? winner; // set if the match is decided at the kick-off, so that short runs see more results
    private bool isOver;

    public int Matches { get; private set; }

    private SeededRandom Random => game.Random;

    /// <summary>True if there is a match to play now: not over, not paused, and not covered by a popup.</summary>
    public static bool IsOn => WanderedGame.Match is { gameState: not GameState.gameEnd } match && !match.World.Clock.Paused && MenuPopupManager.instance?.TopPopup is null;

    /// <summary>Plays for a moment.</summary>
    public void Play()
    {
        if (match != WanderedGame.Match || isOver) Begin();
        if (winner is { } better && DecidedMatch.CanEnd) Decide(better);
        else if (game.Now > givesUpAt) GiveUp();
        else if (player is not null) game.Pass(1, player);
        else if (style == Style.Waits) game.Pass(1);
        else if (temper.Device is Device.Mouse or Device.Touch) Touch();
        else Fumble(temper.Device == Device.Keyboard ? keys : padKeys);
        if (!IsOn) LetGo();
        isOver = WanderedGame.Match is { gameState: GameState.gameEnd };
    }

    private void Decide(WinningTeam better)
    {
        game.Note($"{better} wins");
        DecidedMatch.End(better);
        winner = null;
        game.Pass(1);
    }

    private void Begin()
    {
        match = WanderedGame.Match!;
        Matches++;
        style = Random.Pick(Enum.GetValues<Style>());
        var canEnd = match is { GameType: not GameType.LocalMultiplayer, miniGameMode: false } && style != Style.Waits;
        var playTime = canEnd && Random.NextBool(temper.Loyalty) ? float.PositiveInfinity : Random.Range(10f, 120f);
        givesUpAt = game.Now + playTime;
        winner = match.miniGameMode || Random.NextBool(0.5f) ? null : Random.NextBool(0.7f) ? WinningTeam.Player1 : WinningTeam.Player2;
        player = style switch
        {
            Style.Plays or Style.PlaysWell when match.miniGameMode => new KeyboardPlayer(game.World, BallHabit.Wild), // small games have other goals, so random keys must do
            Style.Plays => new KeyboardPlayer(game.World, BallHabit.Any),
            Style.PlaysWell => new KeyboardPlayer(game.World, BallHabit.Skilled),
            _ => null,
        };
        game.Note($"{style} for {playTime:0} seconds");
    }

    private void GiveUp()
    {
        LetGo();
        givesUpAt = game.Now + 20; // tries again later, if the match can't be left now
        game.Note("has had enough");
        hand.Pause();
        game.Pass(0.5);
        foreach (var answer in (string[])["CONCEDE", "YES"])
        {
            if (hand.Find(answer) is not { } button) return;
            game.Note(answer);
            hand.TryPress(button);
            game.Pass(0.5);
        }
    }

    private void Fumble(Key[] choice)
    {
        if (style == Style.PressesAll)
        {
            game.Note("presses all");
            foreach (var key in choice) Press(key);
            game.Pass(Random.Range(0.1f, 1f));
            LetGo();
        }
        else
        {
            var key = Random.Pick(choice);
            game.Note(held.Contains(key) ? $"lets {key} go" : $"{key}");
            if (!held.Contains(key)) Press(key);
            else Release(key);
        }
        game.Pass(Random.Range(0, 0.4f));
    }

    private void Press(Key key)
    {
        if (held.Add(key)) game.World.Input.Push(InputEvent.Press(key));
    }

    private void Release(Key key)
    {
        if (held.Remove(key)) game.World.Input.Push(InputEvent.Release(key));
    }

    /// <summary>Puts a finger on a button, or takes it away.</summary>
    private void Touch()
    {
        var finger = temper.Device == Device.Mouse ? 0 : Random.Range(1, 4);
        if (fingers.Remove(finger, out var place)) game.World.Input.Push(InputEvent.PointerUp(place, finger));
        else
        {
            var buttons = game.World.FindComponents<InterfaceComponent>().FindAll(static thing => thing is TouchButton or Button { IsUsable: true });
            place = buttons.Count > 0 && Random.NextBool(0.9f) ? VirtualHand.PlaceOf(Random.Pick(buttons).RectTransform).Center : new Vector2(Random.Value, Random.Value) * game.World.Screen;
            game.Note($"finger {finger} at {Vector2.Round(place)}");
            fingers[finger] = place;
            game.World.Input.Push(InputEvent.PointerMove(place, finger));
            game.World.Input.Push(InputEvent.PointerDown(place, finger));
        }
        game.Pass(Random.Range(0, 0.4f));
    }

    public void LetGo()
    {
        player?.LetGo();
        foreach (var key in held.ToArray()) Release(key);
        foreach (var (finger, place) in fingers) game.World.Input.Push(InputEvent.PointerUp(place, finger));
        fingers.Clear();
    }
}
