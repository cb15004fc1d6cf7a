namespace FumbleStar;

/// <summary>Makes the players on a page run while pages turn. They move a little slower than the page.</summary>
public sealed class RunningFigures : InterfaceComponent
{
    private const float LagShare = 0.18f;                             // share of the page's movement by which the players lag behind

    // The players stand still while the page is nearer than StandingDistance to its final position, in window widths. They also stand still
    // while it moves slower than SlowestRun, in window widths per second.
    private const float StandingDistance = 0.02f, SlowestRun = 0.15f;

    public UIPlayerCharacterController[] Figures = [];

    private RectTransform[] places = [];
    private Vector2[] restPositions = [];
    private string movement = "";
    private float lastDistance;

    protected override void OnStart()
    {
        places = [.. Figures.Select(static figure => (RectTransform)figure.Transform.Parent!)];
        restPositions = [.. places.Select(static place => place.AnchoredPosition)];
    }

    protected override void OnFrame()
    {
        var distance = RectTransform.WorldBounds().X / World.Screen.X;
        var speed = (distance - lastDistance) / MathF.Max(Clock.RealDelta, 0.001f);
        lastDistance = distance;
        var lag = new Vector2(LagShare * distance * RectTransform.Size.X, 0);
        for (var i = 0; i < places.Length; i++) places[i].AnchoredPosition = restPositions[i] - lag;
        var isStanding = MathF.Abs(distance) < StandingDistance || MathF.Abs(speed) < SlowestRun;
        SetMovement(isStanding ? "WearingHelmet" : speed < 0 ? "Run" : "RunBackwards");
    }

    private void SetMovement(string wanted)
    {
        if (movement == wanted) return;
        if (movement != "" || wanted != "WearingHelmet")
            foreach (var figure in Figures) figure.Animator.SetTrigger(wanted);
        movement = wanted;
    }
}
