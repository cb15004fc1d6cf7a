using Engine;
using FumbleStar;
using Orvane.Data;
using ServerResponse = FumbleStar.ButtonResponseIndicator.ServerResponse;

namespace Tests;

/// <summary>Components that delay or limit the clicks of a button, or wait for an answer to them.</summary>
public sealed class ButtonTests : InterfaceFixture
{
    private readonly List<string> told = [];

    private Button Add(string name = "button", float x = 100) => Box<Button>(Canvas.Transform, name, x, 100, 300, 100);

    [Fact]
    public void A_button_with_a_press_effect_clicks_once_after_it_however_often_it_is_pressed()
    {
        var button = Add();
        button.Object.AddComponent<ButtonEffectController>(static effect => effect.effectSpeed = 0.2f);
        button.Clicked.Add(() => told.Add("play"));
        Click(button);
        Click(button);
        Assert.Empty(told);
        Assert.NotNull(World.FindComponent<ConfettiBurst>());
        Frames(0.2);
        Assert.Equal(["play"], told);
    }

    [Fact]
    public void A_button_with_a_cool_down_works_again_after_it_or_when_its_screen_reopens()
    {
        var button = Add();
        button.Object.AddComponent<ButtonCoolDown>(static rest => rest.coolDownDuration = 0.5f);
        button.Clicked.Add(() => told.Add("sent"));
        Click(button);
        Click(button);
        Assert.Equal(["sent"], told);
        button.Interactable = false; // by its screen, as when the user empties a message
        Frames(0.5);
        Assert.False(button.IsUsable);
        button.Interactable = true;
        Click(button);
        Assert.Equal(2, told.Count);
        button.Object.SetActive(false);
        button.Object.SetActive(true);
        Click(button);
        Assert.Equal(3, told.Count);
    }

    [Fact]
    public void A_button_indicator_waits_only_for_its_own_server_response()
    {
        DataManager.Template.Spawn();
        ServerResponse[] responses =
        [
            ServerResponse.UserOpenedTDBox, ServerResponse.UserOpenedDailyGift,
            ServerResponse.UserBalanceChange, ServerResponse.TeamStatusUpdated,
        ];
        var signs = responses.Select((response, i) =>
        {
            var sign = new SceneObject($"{response}", Canvas.Transform);
            sign.SetActive(false);
            var indicator = Add(x: 100 + 350 * i).Object.AddComponent<ButtonResponseIndicator>(button =>
                (button.serverResponse, button.startWaitingOnButtonClick, button.enableObjectsWhenWaiting) = (response, true, [sign]));
            indicator.OnResponseReceived.Add(() => told.Add(sign.Name));
            return sign;
        }).ToList();
        foreach (var button in Canvas.GetComponentsInChildren<Button>()) Click(button);
        Frames(0.3);
        Assert.All(signs, static sign => Assert.True(sign.ActiveSelf));
        for (var times = 0; times < 2; times++) DataManager.Instance.CurrentUser_OnUserBalanceChange(5, 0);
        Assert.Equal(["UserBalanceChange"], told);
        Assert.Equal("1101", string.Concat(signs.Select(static sign => sign.ActiveSelf ? 1 : 0)));
        Frames(9); // the other indicators get no answer and stop
        Assert.All(signs, static sign => Assert.False(sign.ActiveSelf));
    }
}
