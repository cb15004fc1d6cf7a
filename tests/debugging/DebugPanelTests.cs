using Engine;
using FumbleStar;
using Orvane.Character;

namespace Tests;

/// <summary>The panel with which developers change a running match.</summary>
public sealed class DebugPanelTests : MatchFixture
{
    private DebugPanelController? Panel => World.FindComponent<DebugPanelController>();

    private void BeginForDevelopers(Action<LevelController>? setup = null)
    {
        Begin(setup: match =>
        {
            setup?.Invoke(match);
            DebugKey.Open();
        });
        SkipKickOff();
    }

    [Fact]
    public void Debug_panel_settings_take_effect_only_once_applied()
    {
        BeginForDevelopers();
        Tap(Key.F12);
        AdvanceTime(0.5);
        var runner = Array.Find(CharacterTuning.States.states, static action => action.state == PlayerState.Running)!;
        var before = runner.forwardMovementAcceleration;
        try
        {
            Find<Slider>("time").Value = 0.5f;
            Find<Slider>("gravity").Value = 2;
            Find<Toggle>("interface").On = false;
            Find<InputField>("force-run").Text = "7.5";
            Assert.Equal(Match.levelSetting.defaultTimescale, Match.levelSetting.gameTimescale);
            Panel!.Apply();
            AdvanceTime(0.1);
            Assert.Equal((0.5f, 7.5f, false), (World.Clock.Scale, runner.forwardMovementAcceleration, Match.hudCanvas!.Enabled));
            Assert.Equal(World.Physics.Gravity * 2, Ball.gravity);
        }
        finally
        {
            runner.forwardMovementAcceleration = before;
        }
        Tap(Key.F12);
        AdvanceTime(0.5);
        Assert.Null(Panel);

        T Find<T>(string row) where T : Component => World.FindComponents<T>().First(control => control.Object.Path.Contains($"/{row}"));
    }

    [Fact]
    public void The_director_button_switches_the_opponents_players_to_controlled_behaviour_and_back()
    {
        BeginForDevelopers();
        Tap(Key.F12);
        AdvanceTime(Match.levelSetting.preventTeam2ControlSwitchAtStartTimer + 0.5f);
        foreach (var leads in (ReadOnlySpan<bool>)[true, false])
        {
            World.FindButton("director").Clicked.Invoke();
            Assert.All(Match.Player2Characters, player =>
            {
                Assert.Equal(leads, player.behavior!.usingControlledBehaviour);
                Assert.Equal(leads, player.behavior.behaviorTree.Tree!.Name == "controlled");
            });
        }
    }

    [Theory]
    [InlineData(true, true, true)]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    public void The_debug_panel_opens_at_the_start_of_a_match_if_allowed_and_wanted(bool allowed, bool wanted, bool opens)
    {
        BeginForDevelopers(match => (match.enableDebugPanel, match.showDebugPanelOnGameStart) = (allowed, wanted));
        Assert.Equal(opens, Panel is not null);
    }

    protected override void BuildMatch(Scene scene) => GameplayScene.Build(scene);
}
