using System.Numerics;
using Engine;

namespace Tests;

/// <summary>A world with helpers that create bodies, and a log of contact callbacks.</summary>
public abstract class PhysicsFixture : IDisposable
{
    protected World World { get; } = new();
    protected PhysicsSpace Physics => World.Physics;
    private readonly List<string> heard = [];
    private readonly LogListener log = new();

    /// <summary>Fails the test if a callback has logged an error, which includes failed assertions.</summary>
    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
        Assert.Empty(log.Errors);
    }

    protected void Steps(int count)
    {
        for (var i = 0; i < count; i++) World.RunFrame(World.Clock.PhysicsStep);
    }

    /// <summary>A ball of radius 0.5 that falls unless the setup turns gravity off.</summary>
    protected static RigidBody Ball(float x, float y, Action<RigidBody>? setup = null, Transform? parent = null)
    {
        var ball = new SceneObject("Ball", parent).At(x, y);
        ball.AddComponent<CircleCollider>();
        return ball.AddComponent(setup);
    }

    /// <summary>A box that stands still; its middle is at the given place.</summary>
    protected static BoxCollider Box(float x, float y, float width, float height, string name = "Box") =>
        new SceneObject(name).At(x, y).AddComponent<BoxCollider>(box => box.Size = new Vector2(width, height));

    /// <summary>Ground whose surface lies at height 0.</summary>
    protected static BoxCollider Ground() => Box(0, -1, 60, 2, "Ground");

    /// <summary>Logs all contacts and triggers of the object.</summary>
    protected Witness Watch(Component on) => on.Object.AddComponent<Witness>(witness => witness.Heard = heard);

    protected string TakeCallbacks()
    {
        var all = string.Join(", ", heard);
        heard.Clear();
        return all;
    }

    protected static void Near(Vector3 expected, Vector3 actual, float tolerance) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"{actual} is not {expected}");

    protected sealed class Witness : Component
    {
        public List<string> Heard = [];
        public Action<Contact>? WhenTouched;
        public int Stays;

        protected override void OnContactBegin(Contact contact)
        {
            Heard.Add($"{Object.Name} touches {contact.Other.Object.Name}");
            WhenTouched?.Invoke(contact);
        }

        protected override void OnContactStay(Contact contact) => Stays++;
        protected override void OnContactEnd(Contact contact) => Heard.Add($"{Object.Name} leaves {contact.Other.Object.Name}");
        protected override void OnTriggerBegin(Collider other) => Heard.Add($"{Object.Name} meets {other.Object.Name}");
        protected override void OnTriggerStay(Collider other) => Stays++;
        protected override void OnTriggerEnd(Collider other) => Heard.Add($"{Object.Name} parts from {other.Object.Name}");
    }
}
