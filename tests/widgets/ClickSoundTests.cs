using Engine;
using FumbleStar;

namespace Tests;

/// <summary>Sounds of the controls that the user clicks.</summary>
public sealed class ClickSoundTests : InterfaceFixture
{
    [Fact]
    public void Usable_controls_make_a_click_sound_even_if_the_click_hides_them()
    {
        SceneSound.Build();
        var place = Canvas.Transform;
        var off = Widgets.Button(place, "OFF").Pinned(Anchors.UpperRight);
        off.Interactable = false;
        var leave = Widgets.Button(place, "LEAVE").Pinned(Anchors.UpperLeft);
        leave.Clicked.Add(() => place.Object.SetActive(false));
        Component[] clicked =
        [
            off,
            Widgets.Button(place, "TAP").Pinned(Anchors.LowerRight).RemoveClickSound(),
            Widgets.Switch(place, true).Pinned(Anchors.LowerLeft),
            leave,
        ];
        Frames(0.1);
        var heard = new List<string>();
        World.Mixer.SoundStarted.Add((clip, _, _) => heard.Add(clip.Name));
        foreach (var control in clicked) Click(control);
        Assert.Equal(["Toggle", "Press"], heard);
    }

    [Fact]
    public void A_slider_makes_ten_sounds_from_end_to_end()
    {
        SceneSound.Build();
        var (slider, heard) = (Widgets.Slider(Canvas.Transform), 0);
        World.Mixer.SoundStarted.Add((_, _, _) => heard++);
        for (var percent = 1; percent < 100; percent++)
        {
            slider.Value = percent / 100f;
            Frames(0.1);
        }
        Assert.Equal(10, heard);
    }
}
