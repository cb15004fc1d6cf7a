using Engine;
using FumbleStar;

namespace Tests;

/// <summary>What people hear of the buttons that they use.</summary>
public sealed class ClickSoundTests : InterfaceFixture
{
    [Fact]
    public void Every_control_that_can_be_clicked_is_heard_even_one_that_leads_away()
    {
        SceneSound.Build();
        var place = Canvas.Transform;
        var off = Widgets.Button(place, "OFF").Pinned(Anchors.UpperRight);
        off.Interactable = false;
        var leave = Widgets.Button(place, "LEAVE").Pinned(Anchors.UpperLeft);
        leave.Clicked.Add(() => place.Object.SetActive(false));
        Component[] clicked = [off, Widgets.Button(place, "TAP").Pinned(Anchors.LowerRight).Silent(), Widgets.Switch(place, true).Pinned(Anchors.LowerLeft), leave];
        Frames(0.1);
        var heard = new List<string>();
        World.Mixer.Begun.Add((clip, _, _) => heard.Add(clip.Name));
        foreach (var control in clicked) Click(control);
        Assert.Equal(["Toggle", "Press"], heard);
    }
}
