/*
 * Puts one fault, or none, into a running match or menu and asserts which messages the GameCheck
 * classes return from FindFault, where null means no fault. The helpers advance the world in small
 * steps and pass its real time to the checks, so the seconds given to a helper are the time in
 * which a report must come or stay away. Match tests start with BeginPlay or Begin, while menu
 * tests share the menu that the constructor loads. Tests that inject a fault into a match or a
 * menu usually demand silence first, so a check that reports without cause fails as well. The last
 * tests let a SimulatedUser play or close the game and read the faults from GetResult.
 */
using System.Numerics;
using Desktop;
using Engine;
using FumbleStar;
using Orvane.Data;
using Orvane.UI;

namespace Tests;

/// <summary>The monkey test's checks report faults in a match, and only those.</summary>
public sealed class MatchCheckTests : MatchFixture
{
    /// <summary>
    /// Each row pairs words of the expected message with the action that causes it. The actions run
    /// after BeginPlay, so Match and Ball are looked up then and not when the rows are built.
    /// "nobody gets the ball" needs no action: a ball that stays loose long enough is the fault
    /// itself.
    /// </summary>
    public static TheoryData<string, Action> Faults => new()
    {
        { "outside", static () => Match.Player1Characters[0].anchorRigidbody.Position = new Vector3(3, 12, 0) },
        { "the ball is outside", static () => Ball.rb.Position = new Vector3(60, 2, 0) },
        { "team 1 controls no player", static () => Match.controllingPlayer1 = null },
        { "team 2 controls no player", static () => Match.GameType = GameType.LocalMultiplayer }, // its user has no player yet
        { "nobody gets the ball", static () => { } },
        { "there is no ball", static () => Match.ball!.Object.Destroy() },
    };

    [Theory]
    [MemberData(nameof(Faults))]
    public void Checks_report_each_fault_in_a_match(string words, Action fault)
    {
        BeginPlay();
        // The same check objects serve the quiet two seconds and the time after the fault, so
        // whatever they remember carries over, as it would in a longer match.
        GameCheck[] checks = [new ControlledPlayerCheck(), new OutOfBoundsCheck(), new LooseBallCheck()];
        Assert.Empty(Reported(2));
        fault();
        // The 16 seconds must outlast the slowest check. Other messages may come too, since one
        // fault can upset several checks; a single match is enough.
        Assert.Contains(Reported(16), message => message.Contains(words));

        // Collects the messages of all checks over a time. The frame runs in the loop's last
        // clause, so the checks are asked before each frame, first of all about the state that
        // fault() has just left.
        List<string> Reported(double seconds)
        {
            var messages = new List<string>();
            for (var end = World.Clock.RealTime + seconds; World.Clock.RealTime < end; World.RunFrame(1 / 60.0))
                messages.AddRange(checks.Select(check => check.FindFault(World.Clock.RealTime)).OfType<string>());
            return messages;
        }
    }

    /// <summary>In the second run, the input hub is disabled and passes no presses on to the players.</summary>
    [Theory]
    [InlineData(Key.Right, false, "Right while Idling on the ground without the ball has no effect")]
    [InlineData(Key.Space, false, "Jump while Idling on the ground without the ball has no effect")]
    [InlineData(Key.X, false, "Tackle while Idling on the ground without the ball has no effect")]
    [InlineData(Key.X, true, "Throw while Idling on the ground with the ball has no effect")]
    [InlineData(Key.Escape, false, "a press doesn't pause the match")]
    public void Only_presses_without_effect_are_reported(Key key, bool hasBall, string expected)
    {
        // The run with a working hub comes first: it proves that the press does have an effect and
        // that the checks stay silent about it. The second call begins play anew, so nothing is
        // left over from the first.
        Assert.Empty(Reported(true));
        // Demands one message from both checks together. A movement key must therefore leave
        // MatchButtonCheck silent, and Escape must leave PlayerMoveCheck silent.
        Assert.Equal([expected], Reported(false));

        string[] Reported(bool works)
        {
            BeginPlay();
            // With the ball, X throws instead of tackling, which gives the same key two expected
            // messages.
            if (hasBall) GiveBall(Match.controllingPlayer1!);
            GameCheck[] checks = [new PlayerMoveCheck(World, team2: false), new MatchButtonCheck(World, team2: false)];
            // Gives the checks about 30 frames of the player at rest before the press. The hub is
            // switched only after that, so both runs begin alike.
            Run(0.5, checks);
            UIPlayerController.instance!.Enabled = works;
            Press(key);
            // Right is held for a second and the other keys for a tenth. The 0.6 seconds after the
            // release leave time for an effect to show before FindFault is asked, once per check.
            Run(key == Key.Right ? 1 : 0.1, checks);
            Release(key);
            Run(0.6, checks);
            return [.. checks.Select(check => check.FindFault(World.Clock.RealTime)).OfType<string>()];
        }
    }

    /// <summary>
    /// Advances the match and shows each finished frame to the checks through OnFrame. Unlike the
    /// polling helpers it never calls FindFault, so the caller must ask for the verdict afterwards.
    /// </summary>
    private void Run(double seconds, params GameCheck[] checks)
    {
        for (var end = World.Clock.RealTime + seconds; World.Clock.RealTime < end;)
        {
            World.RunFrame(1 / 60.0);
            foreach (var check in checks) check.OnFrame();
        }
    }

    /// <summary>A long throw always goes forwards, although the user holds the key for the other direction.</summary>
    [Fact]
    public void A_long_throw_that_ends_during_a_jump_is_not_reported()
    {
        BeginPlay();
        var thrower = Match.controllingPlayer1!;
        thrower.PutAt(0);
        GiveBall(thrower);
        Match.Player1Characters.RemoveAll(other => other != thrower); // so that the user keeps control of the thrower
        var check = new PlayerMoveCheck(World, team2: false);
        Run(0.5, check);
        // The keys go down 0.3 seconds apart and stay down. When X is released, it has been held
        // for about 0.9 seconds, Space for 0.6 and Left for 0.3, so the throw ends while the jump
        // and the opposite direction are under way.
        foreach (var key in (Key[])[Key.X, Key.Space, Key.Left])
        {
            Press(key);
            Run(0.3, check);
        }
        Release(Key.X);
        Run(0.8, check);
        // Makes sure that the case really arose: the ball is ahead of the thrower, and the user
        // still controls him. Without this line, the silence of the check below would also pass if
        // no throw had happened.
        Assert.Equal((true, thrower), (Ball.rb.Position.X > thrower.X, Match.controllingPlayer1));
        Assert.Null(check.FindFault(World.Clock.RealTime));
    }

    /// <summary>After the end of a match there is nothing to press until the result opens.</summary>
    [Fact]
    public void A_late_match_result_is_not_reported_but_one_without_a_usable_button_is()
    {
        // The check is created while the match still runs, so it sees the whole way from play to
        // the result.
        BeginPlay(GameType.League);
        var check = new PointerTargetCheck(World);
        Game.Team1Score = 6;
        // Moves the clock to the end of the match, with team 1 in the lead, instead of playing it
        // out.
        Game.ElapsedMatchTime = Game.MatchTime;
        // The check is asked again and again for up to 14 seconds and must not report in any of
        // them, although no button can be used for part of that time.
        Assert.False(Until(IsReported, 14));
        // The result must have opened within that time; otherwise the silence above would say
        // nothing about it.
        Assert.NotNull(World.Scenes.Find(SceneNames.Results));
        // The shade lies over the buttons of the result, so they are still there but can't be
        // reached by the pointer.
        Widgets.Shade(Canvas.Create("Dark", 30_000).Transform);
        Assert.True(Until(IsReported, 12));

        bool IsReported() => check.FindFault(World.Clock.RealTime) is not null;
    }
}

/// <summary>The monkey test reports what users can't see in a match with all displays.</summary>
public sealed class VisibilityCheckTests : MatchFixture
{
    /// <summary>
    /// Builds the full gameplay scene, because these checks need the camera and displays such as
    /// the kick meter.
    /// </summary>
    protected override void BuildMatch(Scene scene) => GameplayScene.Build(scene);

    /// <summary>
    /// The flag tells whether the fault comes in open play (true) or while the kick meter is in use
    /// (false). The ball is made kinematic before it is lifted to a height of 30, or gravity would
    /// bring it back into sight. Cover serves three rows, since what it hides depends on the phase.
    /// </summary>
    public static TheoryData<string, bool, Action> Faults => new()
    {
        { "the ball is outside", true, static () => (Ball.rb.Kinematic, Ball.rb.Position) = (true, new Vector3(0, 30, 0)) },
        { "the player of user 1 is outside", true, static () => Match.cameraFollow!.cam.Transform.LocalPosition = new Vector3(30, 0, 0) },
        { "the player of user 2 is behind Dark", true, Cover },
        { "the kick meter is behind Dark", false, Cover },
        { "the ball is behind Dark", false, Cover },
    };

    /// <summary>
    /// The canvas's name, "Dark", is what the messages give as the thing in front.
    /// </summary>
    private static void Cover() => Widgets.Shade(Canvas.Create("Dark", 30_000).Transform);

    [Theory]
    [MemberData(nameof(Faults))]
    public void Balls_players_and_kick_meters_out_of_sight_are_reported(string words, bool inPlay, Action fault)
    {
        // In a local match for two users, both have a player of their own to lose from sight.
        Begin(GameType.LocalMultiplayer);
        if (inPlay)
        {
            SkipKickOff();
            // Puts the two players at known places on either side of the middle, so that the quiet
            // run doesn't depend on where the kick-off left them.
            Match.controllingPlayer1!.PutAt(-4);
            Match.controllingPlayer2!.PutAt(4);
        }
        else Assert.True(Until(static () => Match.kickOffController!.kickMeter.setAngle));
        // The list is made once the phase is reached and is kept, so both calls of Reported ask
        // the same check objects. A lazy sequence could create new ones on each pass.
        var checks = VisibilityCheck.CreateAll().ToList();
        Assert.Empty(Reported());
        fault();
        Assert.Contains(Reported(), message => message.StartsWith(words));

        List<string> Reported()
        {
            var messages = new List<string>();
            for (var end = World.Clock.RealTime + 2.5; World.Clock.RealTime < end; World.RunFrame(1 / 60.0))
                messages.AddRange(checks.Select(check => check.FindFault(World.Clock.RealTime)).OfType<string>());
            return messages;
        }
    }
}

/// <summary>The monkey test's checks report faults in the menu, and only those.</summary>
public sealed class MenuCheckTests : GameWithServerFixture
{
    /// <summary>
    /// The property has the same name as its type, and C# picks by member: User.Currency reads the
    /// signed-in user, User.IntroductionDone belongs to the type. It is read anew on each use, so
    /// it follows a change of CurrentUser.Instance.user.
    /// </summary>
    private static User User => CurrentUser.Instance.user!;

    /// <summary>
    /// xUnit creates a new instance for each test and each row of data, so every case starts from a
    /// freshly loaded menu. The seed makes the world's random choices repeatable.
    /// </summary>
    public MenuCheckTests()
    {
        World.Seed(1);
        World.Scenes.Load(SceneNames.Menu);
        Frames(3);
        User.NewUserStage = User.IntroductionDone;
        World.Input.Push(InputEvent.Press(Key.LeftShift)); // a key press makes the selection visible
        Frames(1);
    }

    /// <summary>
    /// Steps through the time in tenths of a second and stops at the first message; null means that
    /// the time ran out in silence. Because 0.1 isn't exact in binary, one second can take eleven
    /// steps instead of ten.
    /// </summary>
    private string? Reported(GameCheck check, double seconds)
    {
        string? message = null;
        for (var left = seconds; message is null && left > 0; left -= 0.1)
        {
            Frames(0.1);
            message = check.FindFault(World.Clock.RealTime);
        }
        return message;
    }

    /// <summary>
    /// The check must stay silent for a second before the fault, and must then give the words
    /// within the given seconds. No message at all fails too, as Assert.Contains doesn't accept
    /// null for the text.
    /// </summary>
    private void AssertReports(string words, GameCheck check, double seconds, Action fault)
    {
        Assert.Null(Reported(check, 1));
        fault();
        Assert.Contains(words, Reported(check, seconds));
    }

    [Fact]
    public void Checks_report_each_fault_in_a_menu()
    {
        // The faults build up, as most are never undone. Each step has its own new check, which
        // must be silent for a second in spite of what earlier steps left behind, so the order of
        // the steps matters.
        using var log = new ErrorLogCheck();
        AssertReports("Ouch", log, 1, static () => EngineLog.Error("Ouch"));
        // A position of 0.4 leaves the panel at rest between two pages.
        AssertReports("two pages", new HomePageCheck(World), 4, () =>
            World.FindComponent<SlidePanel>()!.GetComponent<ScrollView>()!.NormalizedPosition = new Vector2(0.4f, 0));
        // The amount is changed in the data alone, so the display keeps the old one.
        AssertReports("doesn't show", new BalanceCheck(), 4, static () => User.Currency!.Cash += 100);
        AssertReports("can't be used", new SelectionCheck(World), 7, () =>
            World.Interface.Selected!.GetComponent<Control>()!.Interactable = false);
        AssertReports("show the same text", new DuplicatePopupCheck(), 1, static () =>
        {
            // Each question is answered at once, so the second popup with the same words opens
            // after the first was dealt with, not on top of it.
            for (var time = 0; time < 2; time++) ModalPanel.Ask("REALLY?", "").Yes();
        });
        AssertReports("can be pressed", new PointerTargetCheck(World), 12, static () =>
            Widgets.Shade(Canvas.Create("Dark", 30_000).Transform));
        // The label is found by the team's name in capitals, the way it is displayed. This must
        // happen before its text is replaced.
        var name = World.FindComponents<Label>().Find(static label => label.Text == User.TeamName.ToUpperInvariant())!;
        AssertReports("is cut off", new TextCheck(World), 2, () => name.Text = new string('W', 60));
        // Restores a short name; otherwise the next TextCheck would find the long one in its quiet
        // second.
        name.Text = "BOLTS";
        AssertReports("only 8.0 pixels high", new TextCheck(World), 2, () => name.Size = 8);
        AssertReports("loading for", new StandstillCheck(static () => ""), 46, static () => LoadingManager.Instance.loading = true);
    }

    /// <summary>The promotion's popup and the championship's screen stop updating, and the server doesn't answer.</summary>
    [Fact]
    public void Offers_that_stay_open_after_their_end_are_reported()
    {
        DataManager.Instance.ChampionshipController_StartChampionship(1);
        Frames(1);
        ChampionshipMenuController.Open();
        Frames(1);
        MenuPopupManager.CancelTopPopup(); // the popup that explains championships
        // With a delay of 1000, no answer of the server arrives during the test, so none can
        // refresh or close what is on the screen.
        World.Web.BadConnection = new BadConnection(() => World.Clock.RealTime) { Delay = 1000 };
        AssertReports("shows 7 DAYS", new EndedOfferCheck(), 4, () =>
        {
            // The disabled screen keeps its last text, 7 DAYS, while the run's end moves far into
            // the past.
            World.FindComponent<ChampionshipMenuController>()!.Enabled = false;
            ChampionshipMenuController.ActiveRun!.EndTime = 1;
        });

        // The product belongs to the offer below through the number 7, which is BundleOfferId here
        // and Id there.
        ItemCollection.Instance.BundleOfferProducts =
            [new BundleOfferProduct { BundleOfferId = 7, BundleShortCode = "sale-socks", ButtonRect = "0,-260,420,120" }];
        // The offer ends ten seconds from now in the world's time, written in UTC without a zone.
        var offer = new BundleOffer { Id = 7, Desc = "Sock Sale", ExpiresAt = $"{World.Clock.Now.UtcDateTime.AddSeconds(10):s}" };
        var popup = BundleOffersController.instance!.DisplayBundleOfferView(offer);
        // The popup is disabled about a second after it opens, while the offer still runs. The end
        // follows some nine seconds later, so the 14 seconds leave about five for the report.
        AssertReports("Sock Sale has ended", new EndedOfferCheck(), 14, () => popup.Enabled = false);
    }

    /// <summary>
    /// The changes are made only in the game's memory, so the server still has the old values. The
    /// first row changes nothing and must give no message.
    /// </summary>
    public static TheoryData<string?, Action> UnsavedChanges => new()
    {
        { null, static () => { } },
        { "name was", static () => User.FirstName = "Somebody" },
        { "training was", static () => CurrentUser.Instance.userPlayers[0].Speed++ },
        { "medals was", static () => User.Achievements[0].Value++ },
    };

    [Theory]
    [MemberData(nameof(UnsavedChanges))]
    public void Changes_unknown_to_the_server_are_reported_after_a_new_sign_in(string? words, Action fault)
    {
        // The order matters: the change must exist when BeforeLogin is called, and the new sign-in
        // then brings back the server's values, which differ from it.
        fault();
        var check = new LoginDataCheck();
        check.BeforeLogin();
        DataManager.Instance.RequestRelogin();
        var message = Reported(check, 3);
        if (words is null) Assert.Null(message);
        else Assert.StartsWith(words, message);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Objects_that_pile_up_from_visit_to_visit_are_reported(bool isTidiedUp)
    {
        // A leftover is added on each even visit. Untidied, their number climbs from 1 to 7 over
        // the 14 visits. Otherwise the three that have gathered are destroyed on visits 5 and 11,
        // and one remains at the end: the number rises at times but doesn't keep growing.
        var (check, message) = (new ComponentGrowthCheck(World), "");
        for (var visit = 0; visit < 14; visit++)
        {
            if (visit % 2 == 0) new SceneObject("Leftover").AddComponent<Image>();
            if (isTidiedUp && visit % 6 == 5)
            {
                var leftovers = World.FindComponents<Image>().FindAll(static image => image.Object.Name == "Leftover");
                leftovers.ForEach(static image => image.Object.Destroy());
            }
            check.OnHomeScreen();
            // Joins the messages of all visits, since the report may come on any of them; null
            // adds nothing.
            message += Reported(check, 0.1);
        }
        Assert.Equal(!isTidiedUp, message.Contains("number of Image Leftover grows"));
    }

    [Fact]
    public void A_kit_that_changes_during_a_match_is_reported()
    {
        LoadingManager.Instance.LoadLeagueGame();
        var check = new KitCheck(World);
        // Waits up to 30 seconds for the players to appear. The check already watches the loading
        // and must not take the first appearance of a kit for a change.
        for (var seconds = 0; LevelController.instance is not { finishedSpawningPlayers: true } && seconds < 30; seconds++)
            Assert.Null(Reported(check, 1));
        AssertReports("shown before", check, 3, static () =>
        {
            // Gives one player the last jersey of the collection. This is a fault only if he isn't
            // wearing that one already.
            var player = LevelController.instance!.Player1Characters[1];
            player.GetComponent<PlayerCharacterSpriteController>()!.jersey = ItemCollection.Instance.Jerseys[^1];
        });
    }

    /// <summary>Of three choices the first is selected, and the third may do nothing.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Pressing_the_selected_choice_is_not_reported_as_doing_nothing(bool isDead)
    {
        var row = Widgets.Box(Canvas.Create("All").Transform, "Row");
        var chosen = Widgets.Text(row, "1", 40);
        var choices = new Button[3];
        for (var i = 0; i < choices.Length; i++)
        {
            // The number is declared inside the loop, so each click handler keeps its own; the
            // loop variable i would be 3 for all of them by the time of a click.
            var number = $"{i + 1}";
            (choices[i] = Widgets.Button(row, $"choice-{number}")).Object.Name = $"choice-{number}";
            if (i < 2 || !isDead) choices[i].Clicked.Add(() => chosen.Text = number);
        }
        var other = Widgets.Button(row, "of another kind");
        var check = new ButtonCheck();
        // The first choice is pressed four times though it is already selected, then the second
        // and third in turn. If the third is dead, the text stays at "2", so later presses of the
        // second change nothing either. Still, only the third may be reported, and just once for
        // its three presses.
        int[] order = [0, 0, 0, 0, 1, 2, 1, 2, 1, 2];
        var message = Array.ConvertAll(order, choice => check.PressAndCheck(choices[choice], () => Press(choices[choice]), Frames))
            .OfType<string>();
        Assert.Equal(isDead ? ["All/Row/choice-3 does nothing"] : [], message);

        // Tells the check of the press before the click, as a click may change the page at once.
        // The press of another button is noted afterwards, so two choices never follow each other
        // directly.
        bool Press(Button button)
        {
            check.OnPress(button);
            button.Clicked.Invoke();
            check.OnPress(other);
            return true;
        }
    }

    /// <summary>One button is selected, and Enter clicks it. In some cases, it doesn't look selected, or another one does.</summary>
    [Theory]
    [InlineData("", false, false, false)]
    [InlineData("are highlighted at the same time", false, true, false)]
    [InlineData("was clicked, but All/other was highlighted", true, true, false)]
    [InlineData("has taken money, but was not highlighted", true, false, false)]
    [InlineData("has chosen", false, false, true)]
    public void Choices_by_Enter_that_were_not_highlighted_are_reported(string words, bool isPlain, bool isOtherFramed, bool choosesTeam)
    {
        var page = Canvas.Create("All", 30_000).Transform;
        Widgets.Shade(page);
        // The plain variant is a bare picture with a Button component, which can be selected and
        // clicked but doesn't show it.
        var selected = isPlain ? Widgets.Picture(page, "icon-coin").Object.AddComponent<Button>() : Widgets.Button(page, "selected");
        var other = Widgets.Button(page, "other").Placed(600, 0);
        // The ring makes the other button look highlighted although it isn't selected.
        if (isOtherFramed) Widgets.Picture(other.Transform, "ring");
        // Each click takes money, which makes it a choice that matters. Choosing a team as well is
        // reported even though the button is highlighted.
        selected.Clicked.Add(() =>
        {
            User.Currency!.Cash--;
            if (choosesTeam) DataManager.OnTeamSelectionRequest.Invoke(ItemCollection.Instance.OfflineTeams[0].Id);
        });
        selected.Select();
        Frames(1);
        var message = new HighlightCheck(World).PressAndCheck(Key.Enter, Frames);
        if (words == "") Assert.Null(message);
        else Assert.Contains(words, message);
    }

    /// <summary>The mouse is on the button, so both are highlighted. Enter only moves the highlight to the selected card.</summary>
    [Fact]
    public void A_highlighted_button_inside_a_highlighted_card_is_not_reported()
    {
        var page = Canvas.Create("All", 30_000).Transform;
        Widgets.Shade(page);
        var card = Widgets.Button(page, "card");
        var button = Widgets.Button(card.Transform, "button");
        // The card is selected by code while the pointer rests on the button inside it, so two
        // nested controls are highlighted at once.
        card.Select();
        World.Input.Push(InputEvent.PointerMove(SimulatedInput.BoundsOf(button.RectTransform).Center));
        Frames(1);
        Assert.Null(new HighlightCheck(World).PressAndCheck(Key.Enter, Frames));
    }

    [Fact]
    public void A_large_button_that_was_clicked_before_Enter_is_not_reported()
    {
        var page = Canvas.Create("All", 30_000).Transform;
        Widgets.Shade(page);
        var large = Widgets.Button(page, "large");
        large.Object.AddComponent<ButtonEffectController>();
        large.Clicked.Add(static () => User.Currency!.Cash--);
        large.Select();
        var other = Widgets.Button(page, "other").Placed(600, 0);
        World.Input.Push(InputEvent.PointerMove(SimulatedInput.BoundsOf(other.RectTransform).Center));
        Frames(1);
        // The click comes before the check begins and doesn't move the pointer, which stays on the
        // other button. Enter then reaches the large one, still selected.
        large.ClickHandler!();
        Assert.Null(new HighlightCheck(World).PressAndCheck(Key.Enter, Frames));
    }

    [Theory]
    [InlineData(1, null)] // the item that comes to the middle
    [InlineData(0, "has chosen")]
    public void While_a_carousel_moves_only_the_choice_of_the_leaving_item_is_reported(int chosen, string? words)
    {
        var page = Canvas.Create("All", 30_000).Transform;
        Widgets.Shade(page);
        var (teams, row) = (ItemCollection.Instance.OfflineTeams, Widgets.DrawnPart(page, "arcade")["levels"].Carousel("machineRolls"));
        // Each place shows the name of its team and has a ring, so text and highlight travel
        // together while the row moves.
        row.AssignContent(4, (place, i) => {
            Widgets.Text(place, teams[i].SecondName, 40);
            return Widgets.Box(place, "ring").Object;
        });
        row.onItemSelected.Add(() =>
        {
            User.Currency!.Cash--;
            DataManager.OnTeamSelectionRequest.Invoke(teams[chosen].Id);
        });
        row.Button.Select();
        Frames(1);
        World.Input.Push(InputEvent.PointerMove(SimulatedInput.BoundsOf(row.Button.RectTransform).Center));
        World.Input.Push(InputEvent.Wheel(new Vector2(0, -1)));
        // The wheel has started the move from item 0 to item 1, and after 0.2 seconds it is still
        // going on. Enter at this moment may choose the team that arrives, but not the one that
        // leaves.
        Frames(0.2);
        var message = new HighlightCheck(World).PressAndCheck(Key.Enter, Frames);
        if (words is null) Assert.Null(message);
        else Assert.Contains(words, message);
    }

    /// <summary>Tests the check without a menu, because a menu scrolls back to the selected control.</summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(400, "out of sight")]
    public void A_selected_control_out_of_sight_is_reported(float place, string? message)
    {
        World.Scenes.Register("list", _ =>
        {
            // The mask shows an area 300 high, so a button at 0 is visible and one moved by 400 is
            // cut away, though it stays selected.
            var list = Widgets.Box(Canvas.Create("All").Transform, "List").Object.AddComponent<RectMask>().Sized(300, 300);
            Widgets.Button(list.Transform, "PRESS").Placed(0, place).Select();
        });
        World.Scenes.Load("list");
        var check = new SelectionCheck(World);
        // If nothing is reported, the ?. skips Contains, so a null message is never passed to it.
        // An unexpected report in the row with null would make Contains throw, and the test would
        // fail.
        Assert.Equal(message is not null, Reported(check, 2)?.Contains(message!) == true);
    }

    /// <summary>A user plays a game that has only one button.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_button_that_never_does_anything_is_reported(bool works)
    {
        World.Scenes.Register(GameScenes.First, _ =>
        {
            var page = Canvas.Create("All").Transform;
            var (count, button) = (Widgets.Text(page, "", 40), Widgets.Button(page, "PRESS"));
            // The text grows with each press, so a working button always has a visible effect.
            if (works) button.Clicked.Add(() => count.Text += "I");
        });
        using var user = new SimulatedUser(seed: 3); // simulates a new user, who starts in the scene above
        user.PlaySession(World, Wall, new ServerRecords(Server), longest: 60);
        Assert.Equal(!works, user.GetResult(took: 1).faults.Any(static fault => fault.message.Contains("PRESS does nothing")));
    }

    /// <summary>The button logs an error if it is pressed twice within half a second.</summary>
    [Fact]
    public void An_error_caused_by_a_double_click_is_reported()
    {
        World.Scenes.Register(GameScenes.First, _ =>
        {
            var page = Canvas.Create("All").Transform;
            // Starting from minus infinity, the first press is infinitely late and can't count as
            // a double click. The handler keeps the variable from press to press.
            var (count, pressed) = (Widgets.Text(page, "", 40), double.NegativeInfinity);
            Widgets.Button(page, "PRESS").Clicked.Add(() =>
            {
                count.Text += "I";
                if (World.Clock.RealTime - pressed < 0.5) EngineLog.Error("Ouch");
                pressed = World.Clock.RealTime;
            });
        });
        // The seed fixes what the user does. The test needs a session with two presses within half
        // a second, so another seed might not do.
        using var user = new SimulatedUser(seed: 3);
        user.PlaySession(World, Wall, new ServerRecords(Server), longest: 60);
        Assert.Contains(user.GetResult(took: 1).faults, static fault => fault.message == "Ouch");
    }

    [Fact]
    public void Errors_while_the_game_closes_are_reported()
    {
        using var user = new SimulatedUser(seed: 1);
        var clumsy = new SceneObject("Clumsy").AddComponent<Clumsy>();
        // The listener is left on a static event when the world closes, which is one fault; the
        // exception from OnDestroy is the other.
        DataManager.OnUserLeagueUpdated.Add(clumsy.OnLeagueUpdated);
        World.Dispose();
        user.CheckAfterClosing();
        // The event outlives the world, so the listener has to go before other tests run, but only
        // after CheckAfterClosing has seen it.
        DataManager.OnUserLeagueUpdated.Remove(clumsy.OnLeagueUpdated);
        Assert.Equal(["ErrorLogCheck", "ListenerLeakCheck"], user.GetResult(took: 1).faults.Select(static fault => fault.rule));
    }

    private sealed class Clumsy : Component
    {
        public void OnLeagueUpdated() { }
        protected override void OnDestroy() => throw new InvalidOperationException("Ouch");
    }
}
