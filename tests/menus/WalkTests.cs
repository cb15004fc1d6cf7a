using Engine;
using FumbleStar;
using Orvane.Data;

namespace Tests;

/// <summary>Presses everything in the menu, with each device.</summary>
public sealed class WalkTests() : GameWithServerFixture(development: true)
{
    private static readonly string[] pages = ["store", "team", "league", "arcade", "tournament"];

    private readonly HashSet<string> seen = [], pressed = [];
    private readonly HashSet<GameType> played = [];
    private readonly List<string> faults = [];
    private readonly Stack<string> way = new();
    private Device device;
    private SimulatedInput input = null!;

    private static ScreenView? Front => MiniMenuController.instance?.TopScreen;
    private static string Here => Front?.GetType().Name ?? "nowhere";
    private bool InMenu => World.Scenes.Active.Name == SceneNames.Menu;

    [Theory]
    [InlineData(Device.Mouse)]
    [InlineData(Device.Keyboard)]
    [InlineData(Device.Controller)]
    public void Every_control_in_the_menu_leads_somewhere_and_back(Device device)
    {
        this.device = device;
        input = new SimulatedInput(World, Frames, device);
        World.Scenes.Load(SceneNames.Menu);
        Settle();
        // New users would get hints and news that get in the way.
        DataManager.Instance.UserNotificationManager_OnNewUserStageUpdated(User.IntroductionDone);
        ToggleSettings.Turn(ToggleSettings.Hints, false);
        foreach (var page in pages)
        {
            input.Press(page);
            Settle();
            Explore(page);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(Log.Errors);
        HashSet<GameType> expected =
            [GameType.League, GameType.Knockout, GameType.LocalMultiplayer, GameType.Tournament, GameType.Championship];
        Assert.Superset(expected, played);
        Assert.True(seen.Count > 25, $"Only these were seen: {string.Join(", ", seen)}.");
    }

    /// <summary>Presses all controls that haven't been pressed yet, also on the screens that they open.</summary>
    private void Explore(string path)
    {
        var place = Here;
        seen.Add(place);
        way.Push(place);
        if (!IsSelectionSeen()) faults.Add($"{path}: nothing is selected that one sees");
        while (Here == place && FindNew(place) is { } control)
        {
            var next = $"{path} > {control.Object.Name}";
            if (!input.CanReach(control))
            {
                faults.Add($"{next} can't be reached");
                continue;
            }
            input.Press(control);
            if (control.Object.Name == "play") Frames(1.5); // arcade machines take a coin first
            Settle();
            if (!InMenu) PlayAndComeBack(next);
            if (way.Contains(Here)) continue;
            Explore(next);
            GoBack(next);
        }
        way.Pop();
    }

    private void GoBack(string from)
    {
        for (var tries = 0; !way.Contains(Here) && tries < 4; tries++)
        {
            input.GoBack();
            Settle();
        }
        if (way.Contains(Here)) return;
        faults.Add($"{from}: no way back from {Here}");
        MenuPopupManager.instance!.HideAllPopups();
        MiniMenuController.instance!.ShowMenu(MiniMenuController.Home);
        Settle();
    }

    private bool IsSelectionSeen() =>
        World.Interface.Selected?.GetComponent<Control>() is { IsUsable: true } control && SimulatedInput.IsInView(control);

    /// <summary>Returns a control that hasn't been pressed yet. Of several numbered controls, two are enough.</summary>
    private Control? FindNew(string place)
    {
        foreach (var control in Front!.GetComponentsInChildren<Control>())
        {
            var name = control.Object.Name;
            if (control is not (Button or Toggle) || !control.IsUsable) continue;
            if (SimulatedInput.Exits.Contains(name) || !SimulatedInput.IsInView(control)) continue;
            if (device != Device.Mouse && !control.IsSelectable) continue; // keys can't select some buttons, such as arrows beside a row
            var kind = string.Concat(name.Where(static letter => !char.IsDigit(letter)));
            if (pressed.Add($"{place}/{kind}") || kind != name && pressed.Add($"{place}/{kind}/again")) return control;
        }
        return null;
    }

    /// <summary>Waits until the menu can be used again, and unpacks what has been won.</summary>
    private void Settle()
    {
        Frames(0.7);
        for (var tries = 0; tries < 60; tries++)
        {
            if (ChestController.instance is { PanelShowing: true }) input.ContinueUnpacking();
            else if (!IsLoading()) return;
            Frames(0.5);
        }
        faults.Add($"{Here}: a wait without an end");
    }

    private bool IsLoading() =>
        WaitingPanelController.instance is { waiting: true } || LoadingManager.Instance.loading || World.Find("Arrival") is not null;

    private void PlayAndComeBack(string path)
    {
        for (var left = 30.0; left > 0 && (LevelController.instance is null || LoadingManager.Instance.loading); left -= 0.2) Frames(0.2);
        if (LevelController.instance is not { } match) faults.Add($"{path}: no match");
        else if (played.Add(match.GameType) && match.GameType != GameType.Social && !input.PlayToTheEnd())
            faults.Add($"{path}: a match without an end");
        if (!InMenu) LoadingManager.Instance.LoadMenu();
        for (var left = 30.0; left > 0 && !InMenu; left -= 0.2) Frames(0.2);
        Settle();
    }
}
