namespace FumbleStar;

/// <summary>
/// How a thing of the stadium moves: a word, and numbers of which the last are the seconds that it takes. Lengths are
/// units of the drawing, downwards; angles grow clockwise.
/// <list type="table">
/// <item><term>turn, slew</term><description>to and fro between two angles, or two widths</description></item>
/// <item><term>spin</term><description>round and round</description></item>
/// <item><term>hop, float</term><description>up by so much: as if thrown, or softly</description></item>
/// <item><term>go, roam</term><description>by x and y and back; who roams looks where it goes</description></item>
/// <item><term>rise</term><description>by x and y, where it fades and begins again</description></item>
/// <item><term>frames</term><description>shows what it carries one by one</description></item>
/// </list>
/// </summary>
public sealed class StageMotion : Component
{
    /// <summary>What rises begins to fade after this share of its way.</summary>
    private const float FadesFrom = 0.55f;

    public string Move = "";
    public float[] Numbers = [];

    private Vector3 home;
    private Vector3 size;
    private float angle;
    private float begun; // so that not all flags wave together
    private SpriteRenderer[] pictures = [];
    private SpriteRenderer[][] frames = [];

    protected override void OnWake()
    {
        (home, size, angle) = (Transform.LocalPosition, Transform.LocalScale, Transform.LocalEulerAngles.Z);
        begun = World.ShowChance.Value;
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
        var turns = Clock.Time / Numbers[^1] + begun;
        var share = (float)(turns - Math.Floor(turns));
        var there = 0.5f - MathF.Cos(share * MathF.Tau) / 2; // 0, softly to 1, and back
        switch (Move)
        {
            case "turn":
                Turn(float.Lerp(Numbers[0], Numbers[1], there));
                break;
            case "spin":
                Turn(360 * share);
                break;
            case "slew":
                Stretch(float.Lerp(Numbers[0], Numbers[1], there));
                break;
            case "hop":
                Shift(0, -Numbers[0] * 4 * share * (1 - share));
                break;
            case "float":
                Shift(0, -Numbers[0] * there);
                break;
            case "go":
                Shift(Numbers[0] * there, Numbers[1] * there);
                break;
            case "roam":
                Shift(Numbers[0] * there, Numbers[1] * there);
                Stretch(share < 0.5f ? 1 : -1);
                break;
            case "rise":
                Shift(Numbers[0] * share, Numbers[1] * share);
                Fade(1 - MathF.Max(0, share - FadesFrom) / (1 - FadesFrom));
                break;
            case "frames":
                ShowOnly((int)(share * frames.Length));
                break;
        }
    }

    private void Turn(float degrees) => Transform.LocalRotation = Angles.InPlane(angle - degrees);

    private void Stretch(float width) => Transform.LocalScale = size with { X = size.X * width };

    private void Shift(float x, float y) =>
        Transform.LocalPosition = home + new Vector3(x * MathF.Abs(size.X), -y * MathF.Abs(size.Y), 0) / StadiumDrawing.WorldUnit;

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
