namespace Tools;

/// <summary>Uses the menu for a simulated user: mostly presses visible controls, sometimes sends random input.</summary>
/// <param name="tried">Number of presses so far, by place and name of the control.</param>
internal sealed class MenuBot(SimulatedSession session, UserHabits habits, Dictionary<string, int> tried, ButtonCheck buttons)
{
    private const float OtherDeviceShare = 0.15f; // share of presses with the user's other device
    private const float PreferredShare = 0.5f;    // share of presses on controls that this user prefers
    private const float CheckedShare = 0.7f;      // share of presses whose effect is checked, until the button has worked once
    private const float ChampionshipShare = 0.7f; // probability that the user continues a championship after a visit to the home screen
    private const int Candidates = 3;             // random controls to choose from; the one pressed least often so far is pressed
    private const int MostStepsHome = 20;         // the home screen must be reached from any screen by this many steps back
    private const int MostPackPresses = 150;      // all packs must be open after this many presses
    private const int MostBanners = 20;           // longest wait until all news banners were shown, in steps of two seconds

    private static readonly Key[] keys =
    [
        Key.Left, Key.Right, Key.Up, Key.Down, Key.Enter, Key.Space, Key.Escape, Key.Q, Key.E, Key.Tab,
        Key.A, Key.D, Key.W, Key.X, Key.Backspace, Key.F11,
        Key.PadLeft, Key.PadRight, Key.PadUp, Key.PadDown, Key.PadSouth, Key.PadEast, Key.PadWest, Key.PadNorth,
        Key.PadStart, Key.PadLeftShoulder, Key.PadRightShoulder,
    ];

    private static readonly string[] words = ["Muddy", "ßÄ🏈", "  ", "AAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA", "x,y|z;&=%", "9"];

    private readonly RepeatedPresses repeatedPresses = new(session);
    private readonly MixedDevices mixedDevices = new(session);
    private readonly SimulatedInput[] inputs =
        [.. Enum.GetValues<Device>().Select(device => new SimulatedInput(session.World, session.RunFor, device))];

    private SeededRandom Random => session.Random;

    private SimulatedInput OwnInput => inputs[(int)habits.Device];

    private Device NextDevice => Random.NextBool(OtherDeviceShare) ? habits.OtherDevice : habits.Device;

    /// <summary>Presses a visible control, mixes several devices or sends random input, then waits for a moment.</summary>
    public void Press()
    {
        if (Random.NextBool(habits.MixedDevicesShare)) mixedDevices.Confirm();
        else if (Random.NextBool(habits.RandomInputShare)) PressAnything();
        else PressVisibleControl();
        session.RunFor(Random.Pick([1 / 30.0, 0.1, 0.4, 1, 1.5]));
    }

    private void PressVisibleControl()
    {
        var device = NextDevice;
        var input = inputs[(int)device];
        var seen = input.VisibleControls();
        if (seen.Count == 0)
        {
            session.LogAction($"{device}: no visible control, so presses anywhere");
            session.OnPress(null);
            input.PressAnything();
            return;
        }
        var control = Choose(seen);
        session.LogAction($"{device}: presses {control.Object.Name}");
        if (!input.CanReach(control)) return; // the control has moved, or can't be reached by arrow keys
        var (place, name) = (session.Place, control.Object.Path);
        PressOnceOrRepeatedly(input, control);
        if (session.Place != place) buttons.MarkWorking(name);
    }

    private void PressOnceOrRepeatedly(SimulatedInput input, Control control)
    {
        if (Random.NextBool(habits.DoublePressShare))
        {
            ReportPress(control);
            repeatedPresses.PressTwice(input, control);
            return;
        }
        if (control is Button button && input.IsPointer != session.World.Interface.ShowsSelection && PicksForCheck(button))
        {
            var fault = buttons.PressAndCheck(
                button, () => button.IsUsable && input.CanReach(button) && Press(input, button), session.RunFor);
            if (fault is not null) session.ReportFault(nameof(ButtonCheck), fault);
            return;
        }
        Press(input, control);
    }

    private bool PicksForCheck(Button button) =>
        buttons.NeedsRetry(button) || !buttons.NeedsNoCheck(button) && Random.NextBool(CheckedShare);

    private bool Press(SimulatedInput input, Control control)
    {
        ReportPress(control);
        return input.TryPress(control);
    }

    private void ReportPress(Control control)
    {
        session.OnPress(control);
        buttons.OnPress(control);
    }

    /// <summary>
    /// Chooses a control to press. Prefers the user's preferred controls, then buttons that did nothing when they were last pressed, then
    /// controls that were rarely pressed.
    /// </summary>
    private Control Choose(List<Control> seen)
    {
        var place = session.Place;
        var preferred = Random.NextBool(PreferredShare)
            ? seen.Where(control => habits.PreferredControls.Split(' ').Contains(control.Object.Name)).MinBy(TimesTried)
            : null;
        var chosen = preferred
            ?? seen.Find(buttons.NeedsRetry)
            ?? Enumerable.Range(0, Candidates).Select(_ => Random.Pick(seen)).MinBy(TimesTried)!;
        tried[NameOf(chosen)] = TimesTried(chosen) + 1;
        return chosen;

        string NameOf(Control control) => $"{place} {control.Object.Name}";
        int TimesTried(Control control) => tried.GetValueOrDefault(NameOf(control));
    }

    private void PressAnything()
    {
        var (input, events) = (inputs[(int)NextDevice], session.World.Input);
        session.OnPress(null);
        switch (Random.Range(0, 6))
        {
            case 0:
                var place = Anywhere();
                session.LogAction($"clicks at {place}");
                input.Click(place);
                break;
            case 1:
                var (from, to) = (Anywhere(), Anywhere());
                session.LogAction($"drags from {from} to {to}");
                input.Drag(from, to);
                break;
            case 2:
                session.LogAction("turns the mouse wheel");
                events.Push(InputEvent.Wheel(new Vector2(0, Random.Range(-5, 6))));
                break;
            case 3:
                var text = Random.Pick(words);
                session.LogAction($"types {text}");
                foreach (var letter in text.EnumerateRunes()) events.Push(InputEvent.Type(letter.Value));
                break;
            default:
                var key = Random.Pick(keys);
                session.LogAction($"presses {key}");
                input.Tap(key, held: Random.Pick([1 / 30.0, 0.1, 0.8]));
                break;
        }
    }

    private Vector2 Anywhere() => Vector2.Round(new Vector2(Random.Value, Random.Value) * session.World.Screen);

    /// <summary>Opens packs until none is left, as some contain others. Returns false if that takes too many presses.</summary>
    private bool OpenPacks()
    {
        for (var presses = 0; presses < MostPackPresses; presses++)
        {
            if (ChestController.instance is not { PanelShowing: true }) return true;
            session.LogAction("opens a pack");
            session.OnPress(null);
            OwnInput.ContinueUnpacking();
            session.RunFor(0.5);
        }
        return false;
    }

    private static bool IsHome =>
        MiniMenuController.IsUncovered && MiniMenuController.instance is { showingMenuAlias: MiniMenuController.Home };

    /// <summary>
    /// Returns to the home screen, and runs the checks there. If that takes too many steps, or packs can't be opened, reloads the menu.
    /// That counts as a fault, unless the server's answers are delayed.
    /// </summary>
    public void GoHome()
    {
        for (var steps = 0; steps < MostStepsHome && OpenPacks(); steps++)
        {
            if (MiniMenuController.instance is null) return; // the menu isn't open, for example because a match has begun
            if (!IsHome) GoBack();
            else if (ChampionshipMenuController.HasUnseenTrophy)
            {
                session.LogAction("looks at the trophy");
                ChampionshipMenuController.Open();
                session.RunFor(10);
            }
            else
            {
                CheckHomeScreen();
                if (IsHome && Random.NextBool(ChampionshipShare)) ContinueChampionship();
                return;
            }
        }
        var serverAnswers = session.Connection.Delay == 0; // if the server is slow, the game may still be waiting for an answer
        if (serverAnswers)
            session.ReportFault("WayHome", $"the home screen can't be reached; {session.World.Interface.Selected?.Path} is selected");
        LoadingManager.Instance.LoadMenu();
        session.RunFor(3);
    }

    private void GoBack()
    {
        session.LogAction("goes back");
        session.OnPress(null);
        if (ConfirmLeavingDraft is { } yes) OwnInput.TryPress(yes);
        else if (!OwnInput.GoBack()) PressForward();
        session.RunFor(1);
    }

    /// <summary>Runs the checks on the home screen, when its news have been shown.</summary>
    private void CheckHomeScreen()
    {
        session.AwaitServer();
        session.RunFor(4); // lets animations end and pending checks finish
        for (var banners = 0; banners < MostBanners; banners++)
        {
            if (!IsHome || UserNotificationManager.instance is not { Banners.AllSeen: false }) break;
            session.RunFor(2);
        }
        if (IsHome) session.OnHomeScreen();
    }

    /// <summary>
    /// Opens the championship that the user has begun, if there is one, and presses PLAY. That leads to a match, a prize or a draft.
    /// </summary>
    private void ContinueChampionship()
    {
        if (TimedChanges.Ends.All(static end => end.What != TimedEnd.Championship)) return;
        session.LogAction("continues the championship");
        ChampionshipMenuController.Open();
        session.RunFor(2);
        if (MiniMenuController.IsUncovered && OwnInput.Find("play") is { } play) PressOnceOrRepeatedly(OwnInput, play);
    }

    /// <summary>Button that confirms leaving a draft, which can't be entered again; null if no confirmation is open.</summary>
    private Control? ConfirmLeavingDraft =>
        MiniMenuController.instance is { showingMenuAlias: nameof(DraftMenuController) } ? OwnInput.Find("yes") : null;

    /// <summary>Confirms a screen without a way back, such as the one for the name of a new team.</summary>
    private void PressForward()
    {
        if (OwnInput.VisibleControls() is not { Count: > 0 } seen) return;
        OwnInput.TryPress(seen.Find(static control => control.Object.Name == "accept") ?? Random.Pick(seen));
    }
}
