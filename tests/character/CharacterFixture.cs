using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.Character;

namespace Tests;

/// <summary>Base of tests on a training field with players.</summary>
public abstract class CharacterFixture : IDisposable
{
    protected const float Ground = MatchField.GroundHeight;

    private readonly LogListener log = new();

    protected World World { get; } = new();
    protected TrainingGround Field { get; }

    protected CharacterFixture(float timescale = 1)
    {
        World.Seed(7);
        Field = new TrainingGround(timescale);
        Field.Match.StartPlay();
    }

    /// <summary>Fails the test if a callback has logged an error.</summary>
    public virtual void Dispose()
    {
        World.Dispose();
        log.Dispose();
        Assert.Empty(log.Errors);
    }

    /// <summary>Advances the match by so many seconds, in frames of one physics step.</summary>
    protected void AdvanceTime(double seconds)
    {
        for (var left = (int)Math.Round(seconds / World.Clock.PhysicsStep); left > 0; left--) World.RunFrame(World.Clock.PhysicsStep);
    }

    /// <summary>Advances time until the condition holds. Returns the seconds that it took, or infinity if it never held.</summary>
    protected double Until(Func<bool> condition, double atMost = 5)
    {
        for (var passed = 0.0; passed <= atMost; passed += World.Clock.PhysicsStep)
        {
            if (condition()) return passed;
            World.RunFrame(World.Clock.PhysicsStep);
        }
        return double.PositiveInfinity;
    }

    /// <summary>Gives a player its own copy of the settings, so that changes don't affect the others.</summary>
    protected static OVCharacterSettings OwnSettings(PlayerController player) =>
        player.settings = JsonRecords.Read<OVCharacterSettings>(JsonRecords.Write(player.settings));

    /// <summary>Throws a ball at a player from some way ahead, so that it arrives at the hands.</summary>
    protected Ball ThrowAt(PlayerController player, float speed = 8)
    {
        var target = player.anchorRigidbody.Position + new Vector3(0.6f * player.facingDirection.Sign(), 0.3f, 0);
        var ball = Field.AddBall(target.X + 2 * player.facingDirection.Sign(), target.Y + 0.2f);
        ball.rb.Velocity = new Vector3(-speed * player.facingDirection.Sign(), 0, 0);
        return ball;
    }

    /// <summary>Puts a ball straight into a player's hands.</summary>
    protected Ball GiveBall(PlayerController player)
    {
        var ball = Field.AddBall(player.anchorRigidbody.Position.X, 0);
        player.GiveBall(ball);
        Assert.Same(player, ball.Owner);
        return ball;
    }
}
