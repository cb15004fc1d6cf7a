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
    public void A_slider_ticks_along_its_way_but_does_not_rattle()
    {
        SceneSound.Build();
        var (slider, heard) = (Widgets.Slider(Canvas.Transform), 0);
        World.Mixer.SoundStarted.Add((_, _, _) => heard++);
        Frames(0.1);
        Assert.Equal(10, TicksOf(seconds: 3, static time => time / 3)); // dragged slowly from end to end
        Assert.Equal(10, TicksOf(seconds: 1.3f, static time => 1 - MathF.Floor(time / 0.12f) / 10)); // moved by a held arrow key
        Assert.InRange(TicksOf(seconds: 1, static time => 0.5f - 0.5f * MathF.Cos(30 * time)), 8, 15); // shaken
        slider.Value = 0.5f;
        Frames(0.5);
        Assert.Equal(0, TicksOf(seconds: 1, static time => 0.5f + 0.01f * MathF.Sin(60 * time))); // held by a trembling hand

        int TicksOf(float seconds, Func<float, float> valueAt)
        {
            heard = 0;
            for (var frame = 1; frame <= seconds * 60; frame++)
            {
                slider.Value = valueAt(frame / 60f);
                World.RunFrame(1 / 60.0);
            }
            Frames(0.2);
            return heard;
        }
    }
}
