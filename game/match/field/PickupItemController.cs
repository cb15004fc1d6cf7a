namespace FumbleStar;

/// <summary>
/// An item to pick up, such as a coin. It bounces until a character collects it. It can also fly to the user's character by itself, or
/// disappear after a while. When it is collected or disappears, its effects are shown. Until then, they are inactive child objects.
/// </summary>
public sealed class PickupItemController : Component
{
    /// <summary>Distance at which a flying item is collected.</summary>
    private const float CollectDistance = 0.4f;

    /// <summary>TextHeight: distance from the collected item up to its text. TextScatter: greatest random offset of the text.</summary>
    private const float TextHeight = 1.3f, TextScatter = 0.3f;

    /// <summary>Impact speed at which a bounce has its full volume, and volume below which it is silent.</summary>
    private const float LoudImpact = 8, LeastVolume = 0.1f;

    /// <summary>Raised when the item is collected or disappears.</summary>
    public readonly Listeners OnItemPickedUp = new();

    public string CollectionTag = "";       // tag of the objects that collect the item at a touch
    public string BounceTag = "Ground";
    public bool EnableAutoCollect;
    public float AutoCollectDelay = 2.5f;   // seconds from the first bounce until the item flies to the user's character
    public float AutoCollectSpeed = 3;      // speed of a flying item per second, as a multiple of the remaining distance
    public bool AutoDestroyOnCollect;
    public bool dieOnBounce;
    public float deathDelay;                // seconds from a bounce until the item disappears, if dieOnBounce is true
    public bool autoBounce;                 // pushes the item up every bounceInterval seconds, after its first contact
    public float bounceForce, bounceInterval;
    public bool sendCoinCollectionEvent = true;

    public SceneObject? deathEffectChild;   // effect that is shown when the item is collected or disappears
    public SceneObject? pickupText;         // object with a TextRenderer that is shown together with the effect
    public IReadOnlyList<SoundClip> bounce = [], collected = [], death = [];

    private RigidBody? body;
    private PlayerController? autoCollectionTarget;
    private bool canAutoCollect, collided;
    private float timer, autoBounceTimer;

    protected override void OnWake() => body = GetComponent<RigidBody>();

    public void SetPickupText(string text)
    {
        if (pickupText?.GetComponentInChildren<TextRenderer>(includeInactive: true) is { } letters) letters.Text = text;
    }

    // --- Contacts ---

    protected override void OnContactBegin(Contact contact)
    {
        collided = true;
        var tag = contact.Other.Object.Tag;
        if (tag != "" && tag == BounceTag) Bounce(MathF.Abs(Vector3.Dot(contact.RelativeVelocity, contact.Normal)));
        if (tag != "" && tag == CollectionTag) Collect(contact.Other.GetComponentInParent<PlayerController>());
    }

    private void Bounce(float impact)
    {
        var volume = MathF.Min(1, impact / LoudImpact);
        if (autoCollectionTarget is null && volume >= LeastVolume) Play(bounce, volume);
        if (dieOnBounce) StartRoutine(Die());
        canAutoCollect = true;
    }

    private void Collect(PlayerController? collector)
    {
        OnItemPickedUp.Invoke();
        if (sendCoinCollectionEvent && collector is not null) LevelController.instance?.CoinCollected(collector);
        Play(collected);
        if (AutoDestroyOnCollect) End();
    }

    private IEnumerator<Wait> Die()
    {
        yield return Wait.Seconds(deathDelay);
        OnItemPickedUp.Invoke();
        End();
    }

    // --- Automatic collection ---

    protected override void OnFrame()
    {
        if (autoCollectionTarget is not null) FlyToTarget();
        else if (EnableAutoCollect && canAutoCollect && (timer += Clock.Delta) >= AutoCollectDelay) AutoCollect();
        if (autoBounce && collided && body is not null && (autoBounceTimer += Clock.Delta) > bounceInterval)
        {
            autoBounceTimer = 0;
            body.AddForce(new Vector3(0, bounceForce, 0), ForceMode.Force);
        }
    }

    /// <summary>Lets the item fly to the character that the first user controls, if there is one.</summary>
    public void AutoCollect()
    {
        autoCollectionTarget = LevelController.instance?.controllingPlayer1;
        if (autoCollectionTarget is not null && body is not null) body.Kinematic = true;
    }

    /// <summary>Collects the item for the first user now, if it would soon fly to the user's character by itself.</summary>
    public void CollectEarly()
    {
        if (EnableAutoCollect && LevelController.instance?.controllingPlayer1 is { } collector) CollectOnce(collector);
    }

    /// <summary>
    /// Closes in on the target. Adds the target's own movement, as the item would otherwise never reach a running player.
    /// </summary>
    private void FlyToTarget()
    {
        var target = autoCollectionTarget!.anchorRigidbody;
        var offset = target.Position - Transform.Position;
        if (offset.Length() <= CollectDistance) CollectOnce(autoCollectionTarget);
        else Transform.Position += offset * MathF.Min(1, Clock.Delta * AutoCollectSpeed) + target.Velocity * Clock.Delta;
    }

    private void CollectOnce(PlayerController collector)
    {
        (autoCollectionTarget, EnableAutoCollect) = (null, false);
        Collect(collector);
    }

    // --- The end ---

    private void End()
    {
        var place = Transform.Position;
        ShowEffect(deathEffectChild, place);
        var scatter = World.CosmeticRandom.Range(-TextScatter, TextScatter);
        ShowEffect(pickupText, place + new Vector3(scatter, TextHeight + scatter, 0));
        Play(death);
        Object.Destroy();
    }

    /// <summary>Detaches an effect from the item, and shows it upright at a place, even if the item has rolled.</summary>
    private static void ShowEffect(SceneObject? thing, Vector3 place)
    {
        if (thing.OrNull() is null) return;
        thing!.Transform.SetParent(null);
        thing.Transform.Position = place;
        thing.Transform.Rotation = Quaternion.Identity;
        thing.SetActive(true);
    }

    private static void Play(IReadOnlyList<SoundClip> clips, float volume = 1) =>
        SoundController.instance?.PlayVariation(clips, volume);
}
