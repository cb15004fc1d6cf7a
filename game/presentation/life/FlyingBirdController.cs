using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// A bird that flies over the field. If the ball hits it, it loses feathers and coins. It can also dive to the ground, sit there for a
/// moment and fly away fast.
/// <list type="number">
/// <item>Wake: stores its normal motion</item>
/// <item>Physics step: falls, if it dives</item>
/// <item>Frame: sways, and is removed outside of its area</item>
/// </list>
/// </summary>
public sealed class FlyingBirdController : Component
{
    /// <summary>Seconds for which a new bird may be outside of its area, because it can spawn there.</summary>
    private const float ArrivalTime = 3;

    /// <summary>Factor for the speed of the wings after a hit.</summary>
    private const float FlapBoostAfterHit = 2.2f;

    /// <summary>Speed with which the bird leaves the grass, in units per second.</summary>
    private const float ClimbSpeed = 3;

    // --- Flight ---

    /// <summary>Area in which the bird can fly: minimum and maximum X and Y.</summary>
    public Vector2 xRange, yRange;

    public float xPosVariation, yPosVariation;                         // largest random speed added to the flight, in units per 1/60 second
    public float xPosVariationRate = 0.1f, yPosVariationRate = 0.1f;   // change of the random speed in a second, in units per 1/60 second

    // --- Hit by the ball ---

    public float preventReHitTime = 2;                                 // seconds after a hit in which the bird can't be hit again
    public int minFeathers = 6, maxFeathers = 15;                      // feathers lost at once; maxFeathers itself is never reached
    public float hitXMotionModifier, hitXSpeedModifier, hitYMotionModifier, hitYSpeedModifier;
    public float hitDuration;                                          // seconds for which a hit changes the bird's flight and look
    public SpriteEffect hitSpriteEffect;
    public bool hitSpriteEffectRequiresRocketBall;
    public IReadOnlyList<SoundClip> birdHitSounds = [];
    public Template? pickup;                                           // dropped by the bird, such as a coin
    public int pickupDropCountPerHit;

    // --- Dive ---

    public bool divebomb, divebombRequiresRocketBall, divebombFaceForwards;
    public int divebombCollisionLayer = CollisionLayers.Balls;
    public Sprite? divebombSprite, sittingSprite;
    public float sittingTime = 1.5f;                                   // seconds on the ground
    public float divebombMass = 10;
    public PhysicsMaterial? divebombMaterial;
    public SoundClip? divebombSound;
    public Vector3 diveBombForce = new(2, -1, 0);

    // --- Components; the nullable ones are optional ---

    public SpriteRenderer picture = null!;
    public SpriteEffects spriteEffects = null!;
    public Collider shape = null!;
    public SpriteAnimator? flapping;
    public LerpTransform? motion;
    public ParticleSystem? featherParticles, diveBombParticles;

    private BirdsController? birdsController;
    private (float X, float XSpeed, float Y, float YSpeed) startingMotion;
    private int startingFramePerSecond;
    private bool inHit, divebombing, hitGround;
    private float aliveTimer;
    private double lastHitTime;
    private Drift driftX, driftY;
    private Routine? hitRoutine;
    private RigidBody? body;

    /// <summary>A value that moves back and forth between two limits.</summary>
    private struct Drift
    {
        public float Offset;
        private bool isReturning;

        public void Advance(float limit, float step)
        {
            if (limit <= 0) return;
            Offset += isReturning ? -step : step;
            if (MathF.Abs(Offset) < limit) return;
            isReturning = Offset > 0;
            Offset = MathF.CopySign(limit, Offset);
        }
    }

    private bool HasRocketBall => LevelController.instance?.ball is { rocketActive: true };

    protected override void OnWake()
    {
        birdsController = GetComponentInParent<BirdsController>();
        startingFramePerSecond = flapping?.framesPerSecond ?? 0;
        if (motion is not null)
            startingMotion = (motion.PositionChangeX, motion.PositionChangeXSpeed, motion.PositionChangeY, motion.PositionChangeYSpeed);
    }

    protected override void OnFrame()
    {
        aliveTimer += Clock.Delta;
        if (motion is not null) Sway();
        var place = Transform.Position;
        if (aliveTimer <= ArrivalTime || place.X >= xRange.X && place.X <= xRange.Y && place.Y >= yRange.X && place.Y <= yRange.Y) return;
        birdsController?.RemoveBird(this);
        Object.Destroy();
    }

    private void Sway()
    {
        if (!inHit)
        {
            driftX.Advance(xPosVariation, xPosVariationRate * Clock.Delta);
            driftY.Advance(yPosVariation, yPosVariationRate * Clock.Delta);
        }
        if (xPosVariation > 0 || yPosVariation > 0 && !inHit)
            Transform.LocalPosition += new Vector3(driftX.Offset, driftY.Offset, 0) * Clock.Delta * TransformChanges.WaveRate;
    }

    // --- The ball ---

    protected override void OnTriggerBegin(Collider other)
    {
        if (other.Object.GetComponentInChildren<Ball>() is null) return;
        if (lastHitTime == 0 || Clock.Time - lastHitTime > preventReHitTime) BallHit();
    }

    public void BallHit()
    {
        inHit = true;
        SoundController.instance?.PlayOneShot(birdHitSounds, varyPitch: true, 1);
        EmitFeathers();
        EmitPickups(pickupDropCountPerHit);
        if (divebomb && (!divebombRequiresRocketBall || HasRocketBall)) DiveBomb();
        RestartRoutine(ref hitRoutine, HitEffects());
        lastHitTime = Clock.Time;
    }

    public void EmitFeathers() => featherParticles?.Emit(World.CosmeticRandom.Range(minFeathers, maxFeathers));

    public void EmitPickups(int count)
    {
        for (var i = 0; i < count && pickup is not null && CurrentGame.Instance.PaysAnotherCoin; i++)
        {
            var dropped = pickup.Spawn(Transform.Position + new Vector3(World.CosmeticRandom.Range(-1f, 1f), 0, 0));
            if (dropped.GetComponent<RigidBody>() is { } falling) falling.Kinematic = false;
        }
    }

    private IEnumerator<Wait> HitEffects()
    {
        if (flapping is null) yield break;
        if (motion is not null)
        {
            motion.PositionChangeX = startingMotion.X + hitXMotionModifier;
            motion.PositionChangeXSpeed = startingMotion.XSpeed + hitXSpeedModifier;
            motion.PositionChangeY = startingMotion.Y + hitYMotionModifier;
            motion.PositionChangeYSpeed = startingMotion.YSpeed + hitYSpeedModifier;
        }
        if (!hitSpriteEffectRequiresRocketBall || HasRocketBall) spriteEffects.currentEffect = hitSpriteEffect;
        flapping.framesPerSecond = (int)MathF.Round(startingFramePerSecond * FlapBoostAfterHit);
        yield return Wait.Seconds(hitDuration);
        flapping.framesPerSecond = startingFramePerSecond;
        if (motion is not null)
            (motion.PositionChangeX, motion.PositionChangeXSpeed, motion.PositionChangeY, motion.PositionChangeYSpeed) = startingMotion;
        spriteEffects.currentEffect = SpriteEffect.None;
        inHit = false;
    }

    // --- The dive ---

    /// <summary>Gives the bird a body, so that it falls.</summary>
    public void DiveBomb()
    {
        if (divebombing) return;
        divebombing = true;
        SoundController.instance?.PlayInPool(divebombSound, 1);
        flapping?.Enabled = false;
        motion?.Enabled = false;
        if (divebombSprite is not null) picture.Sprite = divebombSprite;
        body = Object.AddComponent<RigidBody>(body => body.Mass = divebombMass);
        Object.Layer = divebombCollisionLayer;
        Object.Name += "(Divebombing)";
        shape.IsTrigger = false;
        if (divebombMaterial is not null) shape.Material = divebombMaterial;
        diveBombParticles?.Play();
    }

    protected override void OnPhysicsStep()
    {
        if (body is null || hitGround) return;
        body.AddForce(diveBombForce * Clock.PhysicsStep, ForceMode.Impulse);
        if (divebombFaceForwards) Transform.Rotation = Angles.AroundZ(MathF.Atan2(body.Velocity.Y, body.Velocity.X) * Angles.ToDegrees);
    }

    protected override void OnContactBegin(Contact contact)
    {
        if (hitGround || contact.Other.Object.Tag != "Ground") return;
        hitGround = true;
        EmitFeathers();
        StartRoutine(Sit());
    }

    private IEnumerator<Wait> Sit()
    {
        Transform.Rotation = Quaternion.Identity;
        body!.FreezeRotation = true;
        if (sittingSprite is not null) picture.Sprite = sittingSprite;
        yield return Wait.Seconds(sittingTime);
        body.Destroy();
        body = null;
        shape.IsTrigger = true;
        flapping?.Enabled = true;
        flapping?.framesPerSecond = (int)MathF.Round(startingFramePerSecond * FlapBoostAfterHit);
        motion?.Enabled = true;
        motion?.PositionChangeY = 1;
        motion?.PositionChangeYSpeed = ClimbSpeed;
        motion?.PositionChangeYSin = false;
        EmitFeathers();
    }
}
