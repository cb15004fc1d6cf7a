namespace Tools;

/// <summary>In a match, something that users must watch has to be in the picture, and not behind a display.</summary>
/// <param name="what">Its name in messages.</param>
/// <param name="find">Returns its parts, on the field or on the screen. Parts that are null or hidden aren't checked.</param>
/// <param name="patience">Match seconds for which it may be out of sight. In slow motion, the camera also moves more slowly.</param>
public sealed class VisibilityCheck(string what, Func<LevelController, IEnumerable<Transform?>> find, double patience) : GameCheck(patience)
{
    private const float LeastOpacity = 0.5f; // users can see through a display with a lower opacity

    /// <summary>
    /// Largest distance along the field at which ball and users' players must all be in the picture. If they are farther apart, icons point
    /// to those outside.
    /// </summary>
    private const float LargestDistance = 15;

    public static IEnumerable<GameCheck> CreateAll() =>
    [
        new VisibilityCheck("the ball", FindBall, 3),
        new VisibilityCheck("the player of user 1", static match => FindPlayer(match, team2: false), 3),
        new VisibilityCheck("the player of user 2", static match => FindPlayer(match, team2: true), 3),
        new VisibilityCheck("the kick meter", FindKickMeter, 0.7),
    ];

    /// <summary>
    /// Returns the ball. Returns nothing if the users' players are far away, while the camera follows something else, as in the tutorial,
    /// or after a kick in a kicking game.
    /// </summary>
    private static IEnumerable<Transform?> FindBall(LevelController match) =>
        match.followPoint?.overrideTarget.OrNull() is not null || IsSpreadOut(match)
        || match is { miniGameMode: true, kickOffController.kickMeter.kickOffTaken: true } ? [] : [match.ball?.rb.Transform];

    private static IEnumerable<Transform?> FindPlayer(LevelController match, bool team2)
    {
        if (match is not { gameState: GameState.playing, miniGameMode: false } || IsSpreadOut(match)) return [];
        var player = match.ControlledCharacter(team2);
        return [player?.playerBody.Transform, player?.characterMarker?.markerImage];
    }

    /// <summary>True if, during play, ball and users' players are too far apart to be in the same picture.</summary>
    private static bool IsSpreadOut(LevelController match)
    {
        if (match is not { gameState: GameState.playing, ball: { } ball }) return false;
        var x = ball.rb.Position.X;
        float[] places = [x, match.controllingPlayer1?.X ?? x, match.controllingPlayer2?.X ?? x];
        return places.Max() - places.Min() > LargestDistance;
    }

    private static IEnumerable<Transform?> FindKickMeter(LevelController match) =>
        MeterOf(match)?.GetComponentsInChildren<Image>().Select(static image => image.Transform) ?? [];

    private static KickMeterView? MeterOf(LevelController match) => match.kickOffController?.kickMeter.view;

    public override string? FindFault(double now) => base.FindFault(LevelController.instance?.Clock.Time ?? now);

    protected override string? Check(double now)
    {
        if (!MatchBot.CanPlay || LevelController.instance is not { cameraFollow.cam: { ActiveAndEnabled: true } camera } match) return null;
        if (match.gameState is not (GameState.kickoff or GameState.playing)) return null;
        var images = match.World.FindComponents<Image>();
        foreach (var part in find(match))
        {
            if (part is not { Object.ActiveInHierarchy: true }) continue;
            var pixel = part is RectTransform rect ? SimulatedInput.BoundsOf(rect).Center : camera.WorldToScreen(part.Position);
            if (!camera.PixelRect.Contains(pixel)) return $"{what} is outside the picture at {pixel}";
            // The kick meter is in front of all other displays of the match. Its arc begins at the ball, but doesn't cover it.
            var ignored = part is RectTransform ? match.hudCanvas?.Transform : MeterOf(match)?.Transform;
            if (images.Find(image => Covers(image, pixel) && (ignored is null || !image.Transform.IsWithin(ignored))) is { } cover)
                return $"{what} is behind {cover.Object.Path}";
        }
        return null;
    }

    private static bool Covers(Image image, Vector2 pixel) =>
        image.Color.A * (image.Group?.TotalAlpha ?? 1) >= LeastOpacity && SimulatedInput.BoundsOf(image.RectTransform).Contains(pixel);
}
