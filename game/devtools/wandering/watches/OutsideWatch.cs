namespace FumbleStar;

/// <summary>Nobody leaves the field but upwards a little, and no ball the stadium.</summary>
public sealed class OutsideWatch : Watch
{
    // Along the field and above it: a bomb throws people high.
    private const float End = 23, Leap = 10, Sky = 30, Turf = 0.5f;

    protected override string? Look(double now)
    {
        if (LevelController.instance is not { finishedSpawningPlayers: true } match) return null;
        foreach (var character in match.Everybody)
            if (character.Object.ActiveInHierarchy && IsOutside(character.anchorRigidbody.Position, Leap)) return $"{character.Object.Name} is outside: {character.anchorRigidbody.Position}, {character.state}";
        return match.ball.OrNull() is { } ball && IsOutside(ball.rb.Position, Sky) ? $"the ball is outside: {ball.rb.Position}" : null;
    }

    private static bool IsOutside(Vector3 place, float height) =>
        !(MathF.Abs(place.X) <= End && place.Y <= height && place.Y >= MatchField.GroundHeight - Turf); // also when it is no number
}
