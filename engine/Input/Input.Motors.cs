namespace Engine;

/// <summary>Controls the rumble motors of controllers. The program that opens the window implements it.</summary>
public interface IPadMotors
{
    /// <param name="heavy">Strength of the slow motor, for a deep rumble, from 0 to 1.</param>
    /// <param name="light">Strength of the fast motor, for a light buzz.</param>
    void Turn(int pad, float heavy, float light);
}

public sealed partial class Input
{
    private readonly (float Strength, double Until)[] rumbles = new (float, double)[MostPads];

    /// <summary>Controls the rumble motors of controllers; null if controllers can't rumble.</summary>
    public IPadMotors? Motors { get; set; }

    /// <summary>Makes a controller rumble. A weaker rumble doesn't replace a stronger one.</summary>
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
