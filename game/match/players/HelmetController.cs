namespace FumbleStar;

/// <summary>A helmet that a tackle can knock off. It flies as a body of its own and lies behind everybody, until the match puts it back.</summary>
public sealed class HelmetController : Component
{
    private const float Weight = 0.2f, RollingDrag = 3;

    /// <summary>The fastest that it turns, in degrees a second, and how fast an explosion lifts it.</summary>
    private const float Spin = 57, Lift = 2;

    /// <summary>How far behind the others helmets of team 1 lie.</summary>
    private const int TeamShift = 100;

    // --- Wired by the template ---

    public OVCharacterController characterController = null!;
    public PlayerCharacterSpriteController figure = null!;

    /// <summary>Off while it is worn.</summary>
    public Collider coll = null!;

    private RigidBody? body;
    private Routine? vanishing;

    public bool Worn => body is null;

    /// <summary>Knocks it off.</summary>
    public void Detach()
    {
        if (!Worn || LevelController.instance is not { levelSetting: var settings }) return;
        var chance = World.Chance;
        var velocity = new Vector3(chance.Range(settings.helmetKnockOffXVelocityRange), chance.Range(settings.helmetKnockOffYVelocityRange), 0);
        Fly(velocity * chance.Range(settings.ballUpwardforceWhenTackled));
        if (settings.hideKnockedOffHelmets) RestartRoutine(ref vanishing, Vanish(settings.knockedOffHelmetsHidePreDelay, settings.knockedOffHelmetsHideTime));
    }

    /// <summary>Lifts it straight off the head. There it hangs in the air for a moment, while whoever wore it is thrown away.</summary>
    public void BlowOff()
    {
        if (Worn) Fly(new Vector3(0, Lift, 0));
    }

    private void Fly(Vector3 velocity)
    {
        figure.helmetFaceMaskController.SetMaskActive(false);
        Transform.SetParent(null);
        figure.rig.HelmetStack.Bottom += SpriteLayerHelper.OrderAt(Transform.Position.Z) - (characterController.isPlayer1 ? TeamShift : 0);

        body = Object.AddComponent<RigidBody>(body => (body.Mass, body.AngularDrag) = (Weight, RollingDrag));
        coll.Enabled = true;
        body.Velocity = velocity;
        body.AngularVelocity = World.Chance.Range(-Spin, Spin);
        LevelController.instance?.detachedHelmets.Add(this);
    }

    /// <param name="time">Seconds in which it shrinks to nothing; 0 lets it lie.</param>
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

    /// <summary>Puts it back on its head.</summary>
    public void Attach()
    {
        if (body is null || figure.OrNull() is null) return;
        vanishing?.Stop();
        body.Destroy();
        body = null;
        coll.Enabled = false;
        Transform.SetParent(figure.rig.HeadPlace);
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        figure.rig.HelmetStack.Bottom = figure.rig.Bottom;
        figure.helmetFaceMaskController.SetMaskActive(true);
    }
}
