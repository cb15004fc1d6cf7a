using Desktop;

namespace Tests;

/// <summary>Positions of a controller's axes, as the system reports them, converted to input of the game.</summary>
public sealed class ControllerTests
{
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(-0.5f, 0.25f)]
    [InlineData(1, 1)]
    [InlineData(0, 0)] // A controller without triggers would otherwise tackle all the time, and the keyboard's key would have no effect.
    public void A_trigger_is_pressed_only_if_the_controller_has_one(float position, float value) =>
        Assert.Equal(value, PlayerDevices.ToTriggerValue(position));
}
