namespace FumbleStar;

/// <summary>Moves its object in straight lines between random points near its start position.</summary>
public sealed class RandomMotion : Component
{
    public float amount;         // largest distance from the start position
    public float motionTime = 1; // seconds from point to point

    private Vector3 origPosition, prevPosition, nextPosition;
    private float timer;

    protected override void OnEnable()
    {
        origPosition = Transform.LocalPosition;
        PickNextPosition();
    }

    protected override void OnFrame()
    {
        timer += Clock.Delta;
        Transform.LocalPosition = Vector3.Lerp(prevPosition, nextPosition, Math.Clamp(timer / motionTime, 0, 1));
        if (timer >= motionTime) PickNextPosition();
    }

    private void PickNextPosition()
    {
        timer = 0;
        (prevPosition, nextPosition) = (Transform.LocalPosition, origPosition + PickPointInSphere() * amount);
    }

    private Vector3 PickPointInSphere()
    {
        while (true)
        {
            var chance = World.CosmeticRandom;
            var point = new Vector3(chance.Range(-1f, 1f), chance.Range(-1f, 1f), chance.Range(-1f, 1f));
            if (point.LengthSquared() <= 1) return point;
        }
    }
}

/// <summary>Moves its object towards a random point nearby. Picks another one at intervals or on arrival.</summary>
public sealed class RandomMovement : Component
{
    private const float SamePlace = 1e-5f;

    public float movementSpeed = 1;         // fraction of the remaining distance per second
    public float newPositionDistance = 0.5f;
    public bool newPositionAtInterval, newPositionOnArrival;
    public Vector2 MinMaxIntervalTime = Vector2.One;

    private Vector3 targetPos;
    private float timer, interval;

    protected override void OnFrame()
    {
        if (newPositionAtInterval && (timer += Clock.Delta) > interval)
        {
            timer = 0;
            ChooseTarget();
        }
        var left = targetPos - Transform.Position;
        if (newPositionOnArrival && MathF.Abs(left.X) < SamePlace && MathF.Abs(left.Y) < SamePlace) ChooseTarget();
        Transform.Position += (targetPos - Transform.Position) * MathF.Min(1, movementSpeed * Clock.Delta);
    }

    private void ChooseTarget()
    {
        var (chance, distance) = (World.CosmeticRandom, newPositionDistance);
        targetPos = Transform.Position + new Vector3(chance.Range(-distance, distance), chance.Range(-distance, distance), 0);
        interval = chance.Range(MinMaxIntervalTime);
    }
}
