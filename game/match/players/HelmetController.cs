namespace FumbleStar;

/// <summary>
/// A helmet that a tackle can knock off. It then flies as a separate body and is drawn behind all characters, until the next kick-off.
/// </summary>
public sealed class HelmetController : Component
{
    private const float HelmetMass = 0.2f, RollingDrag = 3;

    /// <summary>Spin: greatest spin of a lost helmet, in degrees a second. BlastSpeed: upward speed of a helmet in an explosion.</summary>
    private const float Spin = 57, BlastSpeed = 2;

    /// <summary>Difference in sorting order that draws lost helmets of team 1 behind those of team 2.</summary>
    private const int TeamShift = 100;

    // --- Wired by the template ---

    public OVCharacterController characterController = null!;
    public PlayerCharacterSpriteController figure = null!;

    /// <summary>Disabled while the helmet is worn.</summary>
    public Collider coll = null!;

    private RigidBody? body;
    private Routine? vanishRoutine;

    public bool Worn => body is null;

    /// <summary>Knocks the helmet off.</summary>
    public void Detach()
    {
        if (!Worn || LevelController.instance is not { levelSetting: var settings }) return;
        var chance = World.GameRandom;
        var velocity = new Vector3(
            chance.Range(settings.helmetKnockOffXVelocityRange), chance.Range(settings.helmetKnockOffYVelocityRange), 0);
        Fly(velocity * chance.Range(settings.ballUpwardforceWhenTackled));
        if (settings.hideKnockedOffHelmets)
            RestartRoutine(ref vanishRoutine, Vanish(settings.knockedOffHelmetsHidePreDelay, settings.knockedOffHelmetsHideTime));
    }

    /// <summary>Lifts the helmet straight up, while an explosion throws the character to the side.</summary>
    public void BlowOff()
    {
        if (Worn) Fly(new Vector3(0, BlastSpeed, 0));
    }

    private void Fly(Vector3 velocity)
    {
        figure.helmetFaceMaskController.SetMaskActive(false);
        Transform.SetParent(null);
        figure.rig.HelmetStack.Bottom += SpriteLayerHelper.OrderAt(Transform.Position.Z) - (characterController.isPlayer1 ? TeamShift : 0);

        body = Object.AddComponent<RigidBody>(body => (body.Mass, body.AngularDrag) = (HelmetMass, RollingDrag));
        coll.Enabled = true;
        body.Velocity = velocity;
        body.AngularVelocity = World.GameRandom.Range(-Spin, Spin);
        LevelController.instance?.detachedHelmets.Add(this);
    }

    /// <param name="time">Seconds in which the helmet shrinks to nothing. It stays if this is 0.</param>
    private IEnumerator<Wait> Vanish(float delay, float time)
    {
        yield return Wait.Seconds(delay);
        var size = Transform.LocalScale;
        for (var passed = 0f; passed < time;)
        {
            passed += Clock.Delta;
            Transform.LocalScale = size * MathF.Max(0, 1 - passed / time);
            yield return Wait.NextFrame;
        }
    }

    /// <summary>Puts the helmet back on the character's head.</summary>
    public void Attach()
    {
        if (body is null || figure.OrNull() is null) return;
        vanishRoutine?.Stop();
        body.Destroy();
        body = null;
        coll.Enabled = false;
        Transform.SetParent(figure.rig.HeadPlace);
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        figure.rig.HelmetStack.Bottom = figure.rig.Bottom;
        figure.helmetFaceMaskController.SetMaskActive(true);
    }
}
