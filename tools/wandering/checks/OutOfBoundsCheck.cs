namespace Tools;

/// <summary>Players and the ball must stay within limits around the field.</summary>
public sealed class OutOfBoundsCheck : GameCheck
{
    // Limits along the field, above it and below the grass. Players may be high up, as bombs throw them there.
    private const float HalfLength = 23, LargestPlayerHeight = 10, LargestBallHeight = 30, LargestDepth = 0.5f;

    protected override string? Check(double now)
    {
        if (LevelController.instance is not { finishedSpawningPlayers: true } match) return null;
        foreach (var character in match.AllCharacters)
            if (character.Object.ActiveInHierarchy && IsOutside(character.anchorRigidbody.Position, LargestPlayerHeight))
                return $"{character.Object.Name} is outside: {character.anchorRigidbody.Position}, {character.state}";
        if (match.ball.OrNull() is not { } ball || !IsOutside(ball.rb.Position, LargestBallHeight)) return null;
        return $"the ball is outside: {ball.rb.Position}";
    }

    /// <summary>True if the position is outside the limits, or if a coordinate is NaN.</summary>
    private static bool IsOutside(Vector3 place, float height) =>
        !(MathF.Abs(place.X) <= HalfLength && place.Y <= height && place.Y >= MatchField.GroundHeight - LargestDepth);
}
