using System.Numerics;
using Engine;
using FumbleStar;

namespace Tests;

public sealed class SmallEffectTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Only_pieces_near_the_impact_fly_off_and_away_from_it()
    {
        var wall = new SceneObject("Wall").AddComponent<ShatterController>();
        wall.myPieces = [.. new[] { -1f, 1, 5 }.Select(x =>
        {
            var piece = new SceneObject("Piece", wall.Transform);
            piece.Transform.LocalPosition = new Vector3(x, 0, 0);
            return piece.AddComponent<RigidBody>(body => body.Kinematic = true);
        })];
        wall.ShatterAtPoint(Vector3.Zero, radius: 2, shatterForce: 4);
        var (left, right, far) = (wall.myPieces[0], wall.myPieces[1], wall.myPieces[2]);
        Assert.True(left.Velocity is { X: < 0, Y: > 0 } && right.Velocity is { X: > 0, Y: > 0 });
        Assert.All([left, right], piece => Assert.InRange(piece.Velocity.Length(), 2, 6));
        Assert.True(far.Kinematic && far.Transform.Parent == wall.Transform && left.Transform.Parent is null);
    }

    [Fact]
    public void An_action_marker_pops_up_and_disappears_also_while_the_game_is_paused()
    {
        new SceneObject("Signs").AddComponent<ActionMarkerLauncher>().LaunchMarker(ActionMarkerType.Coin, new Vector3(1, 2, 0));
        var sign = world.FindComponent<ActionMarkerController>()!;
        world.Clock.SetScale(TimeReason.Pause, 0);
        for (var i = 0; i < 45; i++) world.RunFrame(1 / 60.0);
        Assert.Equal(new Vector3(1, 3.7f, 0), sign.Transform.Position);
        for (var i = 0; i < 15; i++) world.RunFrame(1 / 60.0);
        Assert.True(sign == null);
    }

    [Fact]
    public void The_vignette_covers_exactly_the_picture_at_any_field_of_view()
    {
        var eye = new SceneObject("Camera").AddComponent<Camera>();
        var corners = eye.Object.AddComponent<Orvane.VFX.Vignette>(static corners => corners.VignettePower = 9);
        foreach (var view in (float[])[20, 35])
        {
            eye.FieldOfView = view;
            world.RunFrame(1 / 60.0);
            var shade = eye.GetComponentInChildren<SpriteRenderer>()!.Transform;
            Assert.InRange(Vector2.Distance(world.Screen, eye.WorldToScreen(shade.ToWorldPoint(new Vector3(0.5f, 0.5f, 0)))), 0, 1);
        }
        Assert.Equal(6, corners.VignettePower);
    }

    [Fact]
    public void A_pickup_text_rises_and_disappears_also_while_the_game_is_paused()
    {
        var word = new SceneObject("Word").AddComponent<PickupTextLerp>(word => (word.time, word.movement) = (0.5f, 2));
        world.Clock.SetScale(TimeReason.Pause, 0);
        for (var i = 0; i < 30; i++) world.RunFrame(1 / 60.0);
        Assert.Equal(2, word.Transform.Position.Y, 0.05f);
        for (var i = 0; i < 35; i++) world.RunFrame(1 / 60.0);
        Assert.Empty(world.FindComponents<PickupTextLerp>());
    }
}
