using System.Numerics;
using Engine;

namespace Tests;

/// <summary>Callbacks for contacts and triggers.</summary>
public sealed class ContactTests : PhysicsFixture
{
    public enum Kind { Still, Kinematic, Dynamic }

    private Collider AddCollider(string name, Kind kind, bool trigger)
    {
        var thing = new SceneObject(name).At(name == "a" ? 0 : 10, 0);
        var collider = thing.AddComponent<CircleCollider>(circle => circle.IsTrigger = trigger);
        if (kind != Kind.Still)
            thing.AddComponent<RigidBody>(body => (body.Kinematic, body.UseGravity) = (kind == Kind.Kinematic, false));
        return collider;
    }

    [Theory]
    [InlineData(Kind.Dynamic, false, Kind.Still, true, "meets", "parts from")]
    [InlineData(Kind.Dynamic, true, Kind.Still, false, "meets", "parts from")]
    [InlineData(Kind.Dynamic, true, Kind.Dynamic, true, "meets", "parts from")]
    [InlineData(Kind.Kinematic, true, Kind.Kinematic, true, "meets", "parts from")]
    [InlineData(Kind.Kinematic, true, Kind.Still, true, "meets", "parts from")]
    [InlineData(Kind.Kinematic, false, Kind.Still, true, "meets", "parts from")]
    [InlineData(Kind.Kinematic, false, Kind.Still, false, "touches", "leaves")]
    [InlineData(Kind.Kinematic, false, Kind.Kinematic, false, "touches", "leaves")]
    [InlineData(Kind.Still, true, Kind.Still, false, null, null)]
    public void Both_objects_get_callbacks_for_begin_stay_and_end(
        Kind kindOfA, bool triggerA, Kind kindOfB, bool triggerB, string? begins, string? ends)
    {
        var a = AddCollider("a", kindOfA, triggerA);
        var b = AddCollider("b", kindOfB, triggerB);
        var (witnessA, witnessB) = (Watch(a), Watch(b));
        Steps(2);
        Assert.Equal("", TakeCallbacks());

        a.Transform.Position = new Vector3(9.2f, 0, 0);
        Steps(4);
        Assert.Equal(begins is null ? "" : $"a {begins} b, b {begins} a", TakeCallbacks());
        Assert.Equal(begins is null ? 0 : 3, witnessA.Stays);
        Assert.Equal(witnessA.Stays, witnessB.Stays);

        a.Transform.Position = Vector3.Zero;
        Steps(2);
        Assert.Equal(ends is null ? "" : $"a {ends} b, b {ends} a", TakeCallbacks());
    }

    [Fact]
    public void A_box_touches_the_ground_at_both_lower_corners()
    {
        Ground();
        var box = Box(3, 0.6f, 2, 1);
        var corners = new List<float>();
        Watch(box.Object.AddComponent<RigidBody>()).WhenTouched = contact =>
        {
            foreach (var point in contact.Points) corners.Add(MathF.Round(point.X, 1));
        };
        Steps(20);
        Assert.Equal([2, 4], corners.Order());
    }

    [Fact]
    public void Contact_data_is_given_from_the_side_of_the_object_that_is_called()
    {
        var ground = Ground();
        var ball = Ball(3, 2, body => body.Velocity = new Vector3(1, -5, 0));
        var contacts = new List<Contact>();
        Watch(ball).WhenTouched = contact =>
        {
            contacts.Add(contact);
            Assert.Same(ground, contact.Other);
            Assert.Same(ball, contact.Own.Body);
            Near(Vector3.UnitY, contact.Normal, 1e-4f);
            Near(new Vector3(ball.Position.X, 0, 0), contact.Points[0], 0.1f);
            Assert.InRange(contact.RelativeVelocity.Y, -8, -6.5f); // velocity before the bounce
        };
        Watch(ground).WhenTouched = contact =>
        {
            contacts.Add(contact);
            Assert.Same(ball, contact.Other.Body);
            Near(-Vector3.UnitY, contact.Normal, 1e-4f);
            Assert.InRange(contact.RelativeVelocity.Y, 6.5f, 8);
        };
        Steps(40);
        Assert.Equal(2, contacts.Count);
        Assert.Same(contacts[0], contacts[1]); // the Contact object is reused
    }

    [Fact]
    public void Child_colliders_report_their_contacts_to_the_parent_body()
    {
        var body = Ball(0, 5, b => b.Kinematic = true);
        var hand = new SceneObject("Hand", body.Transform).AddComponent<CircleCollider>(circle =>
            (circle.IsTrigger, circle.Radius) = (true, 0.2f));
        Watch(body);
        Watch(hand);
        Ball(0, -3, b => b.Kinematic = true).Object.Name = "Prey";
        Steps(1);
        for (var i = 0; i < 10; i++) // the hand reaches down while its body stands still
        {
            hand.Transform.LocalPosition -= new Vector3(0, 0.8f, 0);
            Steps(1);
        }
        Assert.Equal("Hand meets Prey, Ball meets Prey", TakeCallbacks());
        Assert.Same(body, hand.Body);
    }

    [Fact]
    public void Turning_round_or_scaling_a_body_does_not_end_its_contacts()
    {
        Ground();
        var figure = Ball(0, 0.5f, body => body.FreezeRotation = true);
        new SceneObject("Boot", figure.Transform).At(0.3f, 0.3f).AddComponent<CircleCollider>(boot => boot.Radius = 0.3f);
        Watch(figure);
        Steps(5);
        Assert.Equal("Ball touches Ground, Ball touches Ground", TakeCallbacks());
        for (var i = 1; i < 10; i++)
        {
            figure.Transform.LocalEulerAngles = new Vector3(0, i * 180, 0);
            if (i == 6) figure.Transform.LocalScale = new Vector3(1.02f);
            Steps(2);
        }
        Assert.Equal("", TakeCallbacks());
        Assert.Equal(0, figure.Position.X, 0.01f);
    }

    [Theory]
    [InlineData("collider off")]
    [InlineData("collisions off")]
    [InlineData("object off")]
    [InlineData("object destroyed")]
    [InlineData("body destroyed")]
    public void A_contact_ends_for_the_other_object_when_one_is_disabled_or_destroyed(string how)
    {
        var zone = Box(0, 0, 4, 4, "Zone");
        zone.IsTrigger = true;
        Watch(zone);
        var ball = Ball(0, 0, body => body.UseGravity = false);
        Steps(2);
        Assert.Equal("Zone meets Ball", TakeCallbacks());
        switch (how)
        {
            case "collider off": ball.GetComponent<CircleCollider>()!.Enabled = false; break;
            case "collisions off": ball.DetectCollisions = false; break;
            case "object off": ball.Object.SetActive(false); break;
            case "object destroyed": ball.Object.Destroy(); break;
            case "body destroyed": ball.Destroy(); break; // a collider without a body is static, and doesn't touch the static zone
        }
        Steps(1);
        Assert.Equal("Zone parts from Ball", TakeCallbacks());
    }

    [Fact]
    public void Contact_handlers_may_add_joints_destroy_objects_and_change_bodies()
    {
        var ground = Ground();
        var ball = Ball(0, 1, body => body.Velocity = new Vector3(2, -3, 0));
        var other = Ball(5, 3);
        Watch(ground);
        Watch(ball).WhenTouched = contact =>
        {
            if (contact.Other != ground) return;
            ball.Object.AddComponent<WeldJoint>(); // the ball sticks to where it fell
            other.Object.Destroy();
            ball.Kinematic = true;
            ball.Kinematic = false;
        };
        Steps(60);
        Assert.Equal("Ground touches Ball, Ball touches Ground", TakeCallbacks());
        Near(new Vector3(0.3f, 0.5f, 0), ball.Position, 0.1f);
        Assert.Equal(0, ball.Velocity.Length(), 0.01f);
        Assert.True(other == null);
    }

    [Fact]
    public void Layers_and_groups_can_be_excluded_from_collisions()
    {
        var ground = Ground();
        Physics.SetLayerCollision(3, 0, false);
        var ghost = Ball(0, 2);
        ghost.Object.Layer = 3;
        var grouped = Ball(8, 2);
        grouped.GetComponent<Collider>()!.Group = ground.Group = 5;
        var solid = Ball(12, 2);
        Steps(60);
        Assert.True(ghost.Position.Y < -1 && grouped.Position.Y < -1);
        Assert.Equal(0.5f, solid.Position.Y, 0.02f);

        Physics.SetLayerCollision(0, 0, false); // while they touch
        Steps(30);
        Assert.True(solid.Position.Y < 0);
    }
}
