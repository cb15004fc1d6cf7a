namespace FumbleStar;

/// <summary>Uses the menu as the simulated user: mostly presses controls that are visible, sometimes anything.</summary>
/// <param name="tried">Number of presses so far, by place and name of the control.</param>
internal sealed class MenuBot(WanderedGame game, Temper temper, Dictionary<string, int> tried, ButtonWatch buttons)
{
    private const float OtherDeviceShare = 0.15f; // how often the user's other device is used
    private const float LikedShare = 0.5f;        // how often a control is chosen that this user likes
    private const float CheckedShare = 0.7f;      // how often the effect of an unknown button is checked
    private const int Candidates = 3;             // random controls, of which the least tried is pressed
    private const int MostStepsHome = 20;         // steps back that must lead home from anywhere
    private const int MostPackPresses = 150;      // presses that must be enough to open all packs
    private const int MostBanners = 20;           // banners to wait for before going on

    private static readonly Key[] keys =
    [
        Key.Left, Key.Right, Key.Up, Key.Down, Key.Enter, Key.Space, Key.Escape, Key.Q, Key.E, Key.Tab, Key.A, Key.D, Key.W, Key.X, Key.Backspace, Key.F11,
        Key.PadLeft, Key.PadRight, Key.PadUp, Key.PadDown, Key.PadSouth, Key.PadEast, Key.PadWest, Key.PadNorth, Key.PadStart, Key.PadLeftShoulder, Key.PadRightShoulder,
    ];

    private static readonly string[] words = ["Muddy", "ßÄ🏈", "  ", "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA", "x,y|z;&=%", "9"];

    private readonly Haste haste = new(game);
    private readonly VirtualHand[] hands = [.. Enum.GetValues<Device>().Select(device => new VirtualHand(game.World, game.Pass, device))];

    private SeededRandom Random => game.Random;

    private VirtualHand Own => hands[(int)temper.Device];

    private Device NextDevice => Random.NextBool(OtherDeviceShare) ? temper.Other : temper.Device;

    /// <summary>Presses something, then waits for a moment.</summary>
    public void Press()
    {
        if (Random.NextBool(temper.Oddness)) PressAnything();
        else PressWhatIsSeen();
        game.Pass(Random.Pick([1 / 30.0, 0.1, 0.4, 1, 1.5]));
    }

    private void PressWhatIsSeen()
    {
        var device = NextDevice;
        var hand = hands[(int)device];
        var seen = hand.Seen();
        if (seen.Count == 0)
        {
            game.Note($"{device}: nothing to press, so anything");
            game.Press(null);
            hand.PressAnything();
            return;
        }
        var control = Choose(seen);
        game.Note($"{device}: {control.Object.Name}");
        if (!hand.CanReach(control)) return; // the control has moved, or keys don't lead there
        var (place, name) = (game.Place, control.Object.Path);
        PressWellOrHastily(hand, control);
        if (game.Place != place) buttons.Trust(name);
    }

    private void PressWellOrHastily(VirtualHand hand, Control control)
    {
        if (Random.NextBool(temper.Haste))
        {
            ReportPress(control);
            haste.PressTwice(hand, control);
            return;
        }
        if (control is Button button && hand.Points != game.World.Interface.ShowsSelection && (buttons.Doubts(button) || !buttons.Knows(button) && Random.NextBool(CheckedShare)))
        {
            if (buttons.Try(button, () => button.IsUsable && hand.CanReach(button) && Press(hand, button), game.Pass) is { } fault) game.Tell(nameof(ButtonWatch), fault);
            return;
        }
        Press(hand, control);
    }

    private bool Press(VirtualHand hand, Control control)
    {
        ReportPress(control);
        return hand.TryPress(control);
    }

    private void ReportPress(Control control)
    {
        game.Press(control);
        buttons.Press(control);
    }

    /// <summary>Chooses a control, preferably one that was rarely tried, or has done nothing so far.</summary>
    private Control Choose(List<Control> seen)
    {
        var place = game.Place;
        var liked = Random.NextBool(LikedShare) ? seen.Where(control => temper.Likes.Split(' ').Contains(control.Object.Name)).MinBy(TimesTried) : null;
        var chosen = liked ?? seen.Find(buttons.Doubts) ?? Enumerable.Range(0, Candidates).Select(_ => Random.Pick(seen)).MinBy(TimesTried)!;
        tried[NameOf(chosen)] = TimesTried(chosen) + 1;
        return chosen;

        string NameOf(Control control) => $"{place} {control.Object.Name}";
        int TimesTried(Control control) => tried.GetValueOrDefault(NameOf(control));
    }

    private void PressAnything()
    {
        var (hand, input) = (hands[(int)NextDevice], game.World.Input);
        game.Press(null);
        switch (Random.Range(0, 6))
        {
            case 0:
                var place = Anywhere();
                game.Note($"click at {place}");
                hand.Click(place);
                break;
            case 1:
                Drag(Anywhere(), Anywhere());
                break;
            case 2:
                game.Note("wheel");
                input.Push(InputEvent.Wheel(new Vector2(0, Random.Range(-5, 6))));
                break;
            case 3:
                var text = Random.Pick(words);
                game.Note($"types {text}");
                foreach (var letter in text.EnumerateRunes()) input.Push(InputEvent.Type(letter.Value));
                break;
            default:
                var key = Random.Pick(keys);
                game.Note($"{key}");
                hand.Tap(key, held: Random.Pick([1 / 30.0, 0.1, 0.8]));
                break;
        }
    }

    private Vector2 Anywhere() => Vector2.Round(new Vector2(Random.Value, Random.Value) * game.World.Screen);

    private void Drag(Vector2 from, Vector2 to)
    {
        const int steps = 6;
        game.Note($"drags from {from} to {to}");
        var input = game.World.Input;
        input.Push(InputEvent.PointerMove(from));
        input.Push(InputEvent.PointerDown(from));
        for (var step = 1; step <= steps; step++)
        {
            game.Pass(1 / 30.0);
            input.Push(InputEvent.PointerMove(Vector2.Lerp(from, to, (float)step / steps)));
        }
        game.Pass(1 / 30.0);
        input.Push(InputEvent.PointerUp(to));
    }

    /// <summary>Opens packs until none is left, as some contain many others. False if that takes too long.</summary>
    private bool OpenPacks()
    {
        for (var presses = 0; presses < MostPackPresses; presses++)
        {
            if (ChestController.instance is not { PanelShowing: true }) return true;
            game.Note("opens a pack");
            game.Press(null);
            Own.Unpack();
            game.Pass(0.5);
        }
        return false;
    }

    private static bool IsHome => MiniMenuController.IsIdle && MiniMenuController.instance is { showingMenuAlias: MiniMenuController.Home };

    /// <summary>Goes back to the home screen. If that takes too many steps, reports a fault and loads the menu anew.</summary>
    public void GoHome()
    {
        for (var steps = 0; steps < MostStepsHome; steps++)
        {
            if (!OpenPacks()) break;
            if (MiniMenuController.instance is null) return; // a match has begun
            if (IsHome)
            {
                game.AwaitOffice();
                game.Pass(4); // lets animations end and pending checks finish
                for (var banners = 0; banners < MostBanners && IsHome && UserNotificationManager.instance is { Banners.AllSeen: false }; banners++) game.Pass(2);
                if (IsHome) game.AtHome();
                return;
            }
            game.Note("goes back");
            game.Press(null);
            if (!Own.GoBack()) PressForward();
            game.Pass(1);
        }
        var isHeard = game.Line.Delay == 0; // otherwise the game is waiting for the server, perhaps for good
        if (isHeard) game.Tell("WayHome", $"no way back leads home; {game.World.Interface.Selected?.Path} is selected");
        LoadingManager.Instance.LoadMenu();
        game.Pass(3);
    }

    /// <summary>Confirms a screen without a way back, such as the one for the name of a new team.</summary>
    private void PressForward()
    {
        if (Own.Seen() is { Count: > 0 } seen) Own.TryPress(seen.Find(static control => control.Object.Name == "accept") ?? Random.Pick(seen));
    }
}
