using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.Data;
using Orvane.UI;

namespace Tests;

/// <summary>What wanderers watch in a match is told when it is wrong, and only then.</summary>
public sealed class MatchWatchTests : MatchFixture
{
    public static TheoryData<string, Action> Faults => new()
    {
        { "outside", static () => Match.Player1Characters[0].anchorRigidbody.Position = new Vector3(3, 12, 0) },
        { "the ball is outside", static () => Ball.rb.Position = new Vector3(60, 2, 0) },
        { "nobody is steered", static () => Match.controllingPlayer1 = null },
        { "nobody gets the ball", static () => { } },
        { "there is no ball", static () => Match.ball!.Object.Destroy() },
    };

    [Theory]
    [MemberData(nameof(Faults))]
    public void A_match_that_isn_t_as_it_should_be_is_told(string words, Action fault)
    {
        BeginPlay();
        Watch[] watches = [new SteeringWatch(), new OutsideWatch(), new LooseBallWatch()];
        Assert.Empty(Told(2));
        fault();
        Assert.Contains(Told(16), told => told.Contains(words));

        List<string> Told(double seconds)
        {
            var told = new List<string>();
            for (var end = World.Clock.RealTime + seconds; World.Clock.RealTime < end; World.Frame(1 / 60.0))
                told.AddRange(watches.Select(watch => watch.Follow(World.Clock.RealTime)).OfType<string>());
            return told;
        }
    }
}

/// <summary>The same in the menu.</summary>
public sealed class MenuWatchTests : AtOfficeFixture
{
    private static User User => CurrentUser.Instance.user!;

    public MenuWatchTests()
    {
        World.Seed(1);
        World.Scenes.Load(GameScenes.Menu);
        Frames(3);
        User.NewUserStage = User.KnowsTheGame;
        World.Input.Push(InputEvent.Press(Key.LeftShift)); // with keys one sees what is selected
        Frames(1);
    }

    private string? Told(Watch watch, double seconds)
    {
        string? told = null;
        for (var left = seconds; told is null && left > 0; left -= 0.1)
        {
            Frames(0.1);
            told = watch.Follow(World.Clock.RealTime);
        }
        return told;
    }

    private void Tells(string words, Watch watch, double seconds, Action fault)
    {
        Assert.Null(Told(watch, 1));
        fault();
        Assert.Contains(words, Told(watch, seconds));
        watch.Dispose();
    }

    [Fact]
    public void A_menu_that_isn_t_as_it_should_be_is_told()
    {
        Tells("Ouch", new LogWatch(), 1, static () => EngineLog.Error("Ouch"));
        Tells("two pages", new PageWatch(World), 4, () => World.FindComponent<SlidePanel>()!.GetComponent<ScrollView>()!.NormalizedPosition = new Vector2(0.4f, 0));
        Tells("doesn't show", new MoneyWatch(), 11, static () => User.Currency!.Cash += 100);
        Tells("can't be used", new SelectionWatch(World), 6, () => World.Interface.Selected!.GetComponent<Control>()!.Interactable = false);
        Tells("loading for", new StandstillWatch(static () => ""), 46, static () => LoadingManager.Instance.loading = true);
    }

    [Fact]
    public void What_the_office_doesn_t_know_is_told_when_somebody_signs_in_anew()
    {
        var watch = new OfficeWatch();
        foreach (var name in (string[])[User.FirstName, "Somebody"])
        {
            User.FirstName = name;
            watch.Expect();
            DataManager.Instance.RequestRelogin();
            Assert.Equal(name == "Somebody", Told(watch, 3)?.StartsWith("name was") == true);
        }
    }

    [Fact]
    public void Who_has_gone_and_still_listens_is_told()
    {
        var ghost = new SceneObject("Ghost").AddComponent<Button>();
        DataManager.OnUserLeagueUpdated += ghost.Select;
        var watch = new GrowthWatch(World);
        Tells("has gone", watch, 1, () =>
        {
            ghost.Object.Destroy();
            watch.Visit();
        });
        DataManager.OnUserLeagueUpdated -= ghost.Select;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_grows_from_visit_to_visit_is_told(bool isTidiedUp)
    {
        var (watch, told) = (new GrowthWatch(World), "");
        for (var visit = 0; visit < 14; visit++)
        {
            if (visit % 2 == 0) new SceneObject("Leftover").AddComponent<Image>();
            if (isTidiedUp && visit % 6 == 5) World.FindComponents<Image>().FindAll(static image => image.Object.Name == "Leftover").ForEach(static image => image.Object.Destroy());
            watch.Visit();
            told += Told(watch, 0.1);
        }
        Assert.Equal(!isTidiedUp, told.Contains("more and more of Image Leftover"));
    }

    [Theory]
    [InlineData("store", false)]
    [InlineData("idle", true)]
    public void A_button_that_never_does_anything_is_told(string name, bool idle)
    {
        if (idle) // where nothing moves by itself
        {
            World.Scenes.Register("still", static _ => { });
            World.Scenes.Load("still");
            Frames(1);
        }
        var (deeds, told) = (0, "");
        var watch = new ButtonWatch(World, static () => "", () => deeds);
        var button = World.FindComponents<Button>().Find(button => button.Object.Name == name) ?? new SceneObject("idle").AddComponent<Button>();
        for (var press = 0; press < 4; press++)
        {
            watch.Expect(button);
            deeds++;
            if (press == 1) button.OnPointerClick(new Pointer(0));
            told += Told(watch, 1.2);
        }
        Assert.Equal(idle, told.Contains("does nothing"));
    }
}
