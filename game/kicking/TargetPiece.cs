namespace FumbleStar;

/// <summary>
/// Piece of the target board. A hit in the middle breaks it into shards. A hit near the upper or lower edge only cracks it, for half the
/// points. The next hit breaks it, for the other half.
/// </summary>
public sealed class TargetPiece : Component
{
    /// <summary>Sorting order of the piece, behind all players.</summary>
    public const int Order = SpriteLayerHelper.Shadows - 10;

    /// <summary>
    /// A hit near the upper or lower edge only cracks the piece. This is the height of these parts as a share of the piece's height.
    /// </summary>
    private const float EdgeShare = 0.25f;

    private const int Shards = 8;
    private const float CrackShake = 0.06f, BreakShake = 0.2f, Sparks = 0.6f;

    /// <summary>
    /// Shards take over VelocityShare of the ball's velocity, spin at up to MaxSpin degrees per second, and vanish after LyingTime seconds.
    /// </summary>
    private const float VelocityShare = 0.3f, MaxSpin = 500, LyingTime = 2.5f;

    /// <summary>
    /// The shards near the hit fall first, all others FallDelay seconds later. WholeRadius is a distance that includes all shards.
    /// </summary>
    private const float FallDelay = 0.12f, WholeRadius = 9;

    /// <summary>Delay of the confetti in seconds, so that it doesn't hide the shards.</summary>
    private const float ConfettiDelay = 0.25f;

    /// <summary>Raised for each hit that brings points. Arguments: the points, and the position of the hit.</summary>
    public readonly Listeners<int, Vector3> Hit = new();

    private Collider pieceCollider = null!;
    private SceneObject wholePicture = null!, valueLabel = null!;
    private ShatterController shatter = null!;

    /// <summary>Points for a hit in the middle.</summary>
    public int Value { get; private set; }

    public bool Cracked { get; private set; }

    /// <summary>True if the piece has broken and can't be hit any more.</summary>
    public bool Broken { get; private set; }

    internal void Build(int number, int price)
    {
        Value = price;
        pieceCollider = GetComponent<Collider>()!;
        var picture = Resources.Sprite("Kicks", $"target-{number}")!;
        wholePicture = new SceneObject("Whole", Transform);
        wholePicture.AddSprite(picture, Order);
        valueLabel = new SceneObject("Value", Transform);
        valueLabel.AddComponent<TextRenderer>(text =>
        {
            (text.Text, text.Size, text.FontStyle) = (price.ToString(), price < 40 ? 0.44f : 0.55f, FontStyle.Sport);
            (text.TextStyle, text.Color, text.SortingOrder) = (TextStyles.OnButton, Palette.Text, Order + 2);
        });
        shatter = Object.AddComponent<ShatterController>();
        var shards = Enumerable.Range(1, Shards).Select(shard => Resources.Sprite("Kicks", $"target-{number}-shard-{shard}")!);
        shatter.myPieces = [.. shards.Select(shard => AddShard(shard, picture.Pivot))];
    }

    /// <summary>Adds a shard where it belongs in the piece. Its position is the difference between the pivots of both sprites.</summary>
    private RigidBody AddShard(Sprite picture, Vector2 middle)
    {
        var shard = new SceneObject("Shard", Transform) { Layer = CollisionLayers.Hands }; // this layer doesn't collide with players
        shard.SetActive(false);
        shard.Transform.LocalPosition = new Vector3(picture.Pivot.X - middle.X, middle.Y - picture.Pivot.Y, 0) / picture.UnitsPerWorldUnit;
        shard.AddSprite(picture, Order + 1);
        shard.AddComponent<CircleCollider>(circle => circle.Radius = 0.14f);
        return shard.AddComponent<RigidBody>(body => (body.Kinematic, body.Mass) = (true, 0.1f));
    }

    protected override void OnContactBegin(Contact contact)
    {
        if (Broken || contact.Other.Object.Tag != "Ball") return;
        var place = contact.Points[0];
        GameEffectsController.instance?.PlayerHit(place, Sparks);
        SoundController.instance?.PlayOneShot("targetCrack");
        ShowCracks();
        Broken = Cracked || !IsEdge(place);
        LevelController.instance?.Shake(Broken ? BreakShake : CrackShake);
        var points = Broken && !Cracked ? Value : Value / 2;
        Cracked = true;
        Hit.Invoke(points, place);
        if (Broken) StartRoutine(Break(place, -contact.RelativeVelocity));
    }

    /// <summary>Shows the damage of earlier hits, without points or effects.</summary>
    internal void Restore(bool cracked, bool broken)
    {
        (Cracked, Broken) = (cracked, broken);
        if (broken) Object.SetActive(false);
        else if (cracked) ShowCracks();
    }

    private bool IsEdge(Vector3 place)
    {
        var height = (place.Y - pieceCollider.Bounds.Y) / pieceCollider.Bounds.Height;
        return height is < EdgeShare or > 1 - EdgeShare;
    }

    private void ShowCracks()
    {
        wholePicture.SetActive(false);
        foreach (var shard in shatter.myPieces) shard.Object.SetActive(true);
    }

    private IEnumerator<Wait> Break(Vector3 place, Vector3 blow)
    {
        yield return Wait.Seconds(Clock.PhysicsStep); // waits until the time freeze of the hit is over
        pieceCollider.Enabled = false;
        valueLabel.SetActive(false);
        SoundController.instance?.PlayOneShot("targetShatter");
        Shatter(place, 1, blow);
        yield return Wait.Seconds(FallDelay);
        Shatter(place, WholeRadius, Vector3.Zero);
        yield return Wait.Seconds(ConfettiDelay);
        GameEffectsController.instance?.FireTeam1Confetti();
    }

    private void Shatter(Vector3 place, float radius, Vector3 blow)
    {
        var attachedShards = Array.FindAll(shatter.myPieces, static shard => shard.Kinematic);
        shatter.ShatterAtPoint(place, radius, 1);
        foreach (var shard in attachedShards)
        {
            if (shard.Kinematic) continue;
            shard.Velocity += blow * VelocityShare * World.CosmeticRandom.Range(0.5f, 1.2f);
            shard.AngularVelocity = World.CosmeticRandom.Range(-MaxSpin, MaxSpin);
            shard.Object.Destroy(LyingTime);
        }
    }
}

/// <summary>Breaks an object where it is hit: pieces near that point fly off as separate bodies.</summary>
public sealed class ShatterController : Component
{
    /// <summary>The pieces are pushed away from a point that lies this far below the hit.</summary>
    private const float PushDepth = 2;

    public RigidBody[] myPieces = [];

    public void ShatterAtPoint(Vector3 point, float radius, float shatterForce)
    {
        var from = point - PushDepth * Transform.Up;
        foreach (var piece in myPieces)
        {
            if (Vector3.Distance(piece.Transform.Position, point) > radius) continue;
            piece.Kinematic = false;
            var speed = World.CosmeticRandom.Range(0.5f * shatterForce, 1.5f * shatterForce);
            piece.Velocity = Vector3.Normalize(piece.Transform.Position - from) * speed;
            piece.Transform.SetParent(null);
        }
    }
}
