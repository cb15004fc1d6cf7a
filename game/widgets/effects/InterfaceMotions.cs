namespace FumbleStar;

/// <summary>Rotates an interface element without end.</summary>
public sealed class SpinUI : Component
{
    private const float DegreesInSecond = 10;

    protected override void OnFrame() => Transform.LocalRotation *= Angles.AroundZ(DegreesInSecond * Clock.Delta);
}

/// <summary>Moves an interface element up and down while <see cref="move"/> is set.</summary>
public sealed class MoveSinWave : Component
{
    public bool move;
    public float height = 5; // largest distance from the start position, in canvas units
    public float speed = 2;  // radians of the sine wave per second

    private Vector3 start;

    protected override void OnWake() => start = Transform.LocalPosition;

    protected override void OnFrame()
    {
        var place = move ? start + new Vector3(0, height * (float)Math.Sin(Clock.Time * speed), 0) : start;
        if (Transform.LocalPosition != place) Transform.LocalPosition = place;
    }
}

/// <summary>Makes cards sway as if they hung from a thread.</summary>
public sealed class CardSwayEffect : Component
{
    public float swaySpeed = 1;     // radians of the sine wave per second
    public float swayAmplitude = 7; // largest angle to each side, in degrees
    public RectTransform[] rectTransforms = [];

    protected override void OnFrame()
    {
        var turn = Angles.AroundZ(swayAmplitude * (float)Math.Sin(Clock.Time * swaySpeed));
        foreach (var card in rectTransforms) card.LocalRotation = turn;
    }
}
