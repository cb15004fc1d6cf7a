namespace FumbleStar;

/// <summary>Tells when pointer or keys have come to a control.</summary>
internal sealed class ReachedLook(Action reached) : Look
{
    protected override void Show(bool atOnce)
    {
        if (Reached) reached();
    }
}

/// <summary>Tells when pointer or keys come to a control, and when they go.</summary>
internal sealed class PointedLook(Action<bool> tell) : Look
{
    private bool here;

    protected override void Show(bool atOnce)
    {
        if (Reached != here) tell(here = Reached);
    }
}

/// <summary>Tells when keys have come to a control, for those that are chosen thereby. A pointer may pass by, and has to press.</summary>
internal sealed class ChosenLook(Action chosen) : Look
{
    protected override void Show(bool atOnce)
    {
        if (State == ControlState.Selected && !atOnce) chosen();
    }
}
