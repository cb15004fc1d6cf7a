namespace FumbleStar;

/// <summary>Outlines the colliders of a character for tuning: solid ones in green, triggers in yellow.</summary>
internal sealed class ControlGraphics : Component
{
    private const int Corners = 20;
    private const float Width = 0.035f, SearchDistance = 10; // width of the outlines; distance from which the nearest points are found
    private const int Order = 4500; // sorting order, above everything on the field

    private static readonly Color solidColor = Color.Html("#3ecf6b"), triggerColor = Color.Html("#ffd23e").WithAlpha(0.6f);

    private readonly List<(Collider Shape, LineRenderer Line)> outlines = [];

    public static ControlGraphics Create(OVCharacterController character) =>
        new SceneObject("Control graphics", character.Transform).AddComponent<ControlGraphics>(graphics =>
        {
            foreach (var shape in character.GetComponentsInChildren<Collider>(includeInactive: true))
                graphics.outlines.Add((shape, graphics.AddLine(shape.IsTrigger)));
        });

    private LineRenderer AddLine(bool trigger) =>
        new SceneObject("Outline", Transform).AddComponent<LineRenderer>(line =>
        {
            (line.Width, line.Color) = (Curve.Straight((0, Width)), trigger ? triggerColor : solidColor);
            (line.PointCount, line.SortingOrder) = (Corners + 1, Order);
        });

    protected override void OnLateFrame()
    {
        foreach (var (shape, line) in outlines)
        {
            line.Enabled = shape is { Destroyed: false, Enabled: true, Object.ActiveInHierarchy: true };
            if (!line.Enabled) continue;
            var bounds = shape.Bounds;
            var middle = new Vector3(bounds.Center, 0);
            for (var i = 0; i <= Corners; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
                line[i] = shape.ClosestPoint(middle + new Vector3(cos, sin, 0) * SearchDistance);
            }
        }
    }
}
