namespace Engine;

/// <summary>The rumble motors of the controllers, from 0 for rest to 1. The program that opens the window implements them.</summary>
public interface IPadMotors
{
    /// <param name="heavy">The slow motor, for a deep rumble.</param>
    /// <param name="light">The fast motor, for a light buzz.</param>
    void Turn(int pad, float heavy, float light);
}

public sealed partial class Input
{
    private readonly (float Strength, double Until)[] rumbles = new (float, double)[MostPads];

    /// <summary>Null where controllers can't be shaken.</summary>
    public IPadMotors? Motors { get; set; }

    /// <summary>Shakes a controller for a while. A weaker shake does not disturb a stronger one.</summary>
    public void Rumble(int pad, float heavy, float light, float seconds)
    {
        var strength = MathF.Max(heavy, light);
        if (Motors is null || padNames[pad] is null || strength < rumbles[pad].Strength) return;
        rumbles[pad] = (strength, now + seconds);
        Motors.Turn(pad, heavy, light);
    }

    private void StopMotors(bool atOnce)
    {
        for (var pad = 0; pad < MostPads; pad++)
        {
            if (rumbles[pad].Strength == 0 || !atOnce && now < rumbles[pad].Until) continue;
            rumbles[pad] = default;
            Motors?.Turn(pad, 0, 0);
        }
    }
}
