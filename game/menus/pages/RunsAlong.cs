namespace FumbleStar;

/// <summary>Makes the players on a page run while pages turn. They move a little slower than the page.</summary>
public sealed class RunsAlong : InterfaceComponent
{
    private const float Behind = 0.18f;             // share of the page's movement by which they lag behind
    private const float Standing = 0.02f, Slowest = 0.15f; // window widths, and window widths per second

    public UIPlayerCharacterController[] Figures = [];

    private RectTransform[] places = [];
    private Vector2[] standing = [];
    private string movement = "";
    private float before;

    protected override void OnStart()
    {
        places = [.. Figures.Select(static figure => (RectTransform)figure.Transform.Parent!)];
        standing = [.. places.Select(static place => place.AnchoredPosition)];
    }

    protected override void OnFrame()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        RectTransform.GetWorldCorners(corners);
        var away = corners[0].X / World.Screen.X;
        var speed = (away - before) / MathF.Max(Clock.RealDelta, 0.001f);
        before = away;
        for (var i = 0; i < places.Length; i++) places[i].AnchoredPosition = standing[i] - new Vector2(Behind * away * RectTransform.Size.X, 0);
        Move(MathF.Abs(away) < Standing || MathF.Abs(speed) < Slowest ? "WearingHelmet" : speed < 0 ? "Run" : "RunBackwards");
    }

    private void Move(string wanted)
    {
        if (movement == wanted) return;
        if (movement != "" || wanted != "WearingHelmet")
            foreach (var figure in Figures) figure.Animator.SetTrigger(wanted);
        movement = wanted;
    }
}
