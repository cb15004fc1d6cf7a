namespace FumbleStar;

/// <summary>
/// Moves an object of the stadium. <see cref="Move"/> names the motion, <see cref="Numbers"/> has its parameters; the last one is the
/// duration in seconds. Lengths are in units of the drawing, Y downwards; angles are clockwise.
/// <list type="table">
/// <item><term>turn, slew</term><description>back and forth between two angles, or two horizontal scales</description></item>
/// <item><term>spin</term><description>turns continuously</description></item>
/// <item><term>hop, float</term><description>up by a height and down: like a jump, or smoothly</description></item>
/// <item><term>go, roam</term><description>by x and y, and back; roam mirrors the object on the way back</description></item>
/// <item><term>rise</term><description>by x and y, fades out on the way, and begins again</description></item>
/// <item><term>frames</term><description>shows the child objects one after another</description></item>
/// </list>
/// </summary>
public sealed class StadiumMotion : Component
{
    /// <summary>Share of the motion "rise" after which the object begins to fade.</summary>
    private const float FadeStart = 0.55f;

    public string Move = "";
    public float[] Numbers = [];

    private Vector3 startPosition;
    private Vector3 startScale;
    private float angle;
    private float phase; // random start, so that objects don't move in unison
    private SpriteRenderer[] pictures = [];
    private SpriteRenderer[][] frames = [];

    protected override void OnWake()
    {
        (startPosition, startScale, angle) = (Transform.LocalPosition, Transform.LocalScale, Transform.LocalEulerAngles.Z);
        phase = World.CosmeticRandom.Value;
    }

    protected override void OnStart()
    {
        if (Move == "rise") pictures = [.. Object.GetComponentsInChildren<SpriteRenderer>()];
        if (Move != "frames") return;
        frames = new SpriteRenderer[Transform.ChildCount][];
        for (var i = 0; i < frames.Length; i++) frames[i] = [.. Transform.Child(i).Object.GetComponentsInChildren<SpriteRenderer>()];
    }

    protected override void OnFrame()
    {
        var turns = Clock.Time / Numbers[^1] + phase;
        var share = (float)(turns - Math.Floor(turns));
        var eased = 0.5f - MathF.Cos(share * MathF.Tau) / 2; // smoothly from 0 to 1 and back
        switch (Move)
        {
            case "turn":
                Turn(float.Lerp(Numbers[0], Numbers[1], eased));
                break;
            case "spin":
                Turn(360 * share);
                break;
            case "slew":
                Stretch(float.Lerp(Numbers[0], Numbers[1], eased));
                break;
            case "hop":
                Shift(0, -Numbers[0] * 4 * share * (1 - share));
                break;
            case "float":
                Shift(0, -Numbers[0] * eased);
                break;
            case "go":
                Shift(Numbers[0] * eased, Numbers[1] * eased);
                break;
            case "roam":
                Shift(Numbers[0] * eased, Numbers[1] * eased);
                Stretch(share < 0.5f ? 1 : -1);
                break;
            case "rise":
                Shift(Numbers[0] * share, Numbers[1] * share);
                Fade(1 - MathF.Max(0, share - FadeStart) / (1 - FadeStart));
                break;
            case "frames":
                ShowOnly((int)(share * frames.Length));
                break;
        }
    }

    private void Turn(float degrees) => Transform.LocalRotation = Angles.AroundZ(angle - degrees);

    private void Stretch(float width) => Transform.LocalScale = startScale with { X = startScale.X * width };

    private void Shift(float x, float y)
    {
        var offset = new Vector3(x * MathF.Abs(startScale.X), -y * MathF.Abs(startScale.Y), 0);
        Transform.LocalPosition = startPosition + offset / StadiumDrawing.UnitsPerWorldUnit;
    }

    private void Fade(float opacity)
    {
        foreach (var picture in pictures) picture.Color = picture.Color.WithAlpha(opacity);
    }

    private void ShowOnly(int number)
    {
        for (var i = 0; i < frames.Length; i++)
            foreach (var picture in frames[i]) picture.Visible = i == number;
    }
}
