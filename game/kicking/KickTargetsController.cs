namespace FumbleStar;

/// <summary>
/// Kicking game with a target board of five pieces. Those near the middle bring the most points. A broken piece leaves a hole, which brings
/// none.
/// </summary>
public sealed class KickTargetsController : MiniGameController
{
    /// <summary>Heights above the grass of the edges between the pieces of the target board, from the top down.</summary>
    private static readonly float[] EdgeHeights = [6.42f, 5.27f, 4.13f, 2.96f, 1.81f, 0.66f];

    /// <summary>Heights above the grass at which the sprites of the board's pieces are placed, from the top down.</summary>
    private static readonly float[] PictureHeights = [5.85f, 4.71f, 3.54f, 2.37f, 1.23f];

    private const float Thickness = 0.2f, PieceOffset = -0.04f;

    public static readonly Template Template = new("Kick-off targets", root => root.AddComponent<KickTargetsController>());

    // --- Settings from content/settings/kicks/target-kick.json ---

    public float boardDistance = 11;  // distance from the ball to the board
    public int[] values = [];         // points for hitting each piece of the board, from the top down

    private SceneObject? stand;
    private readonly List<TargetPiece> pieces = [];

    protected override void SetUp()
    {
        stand.OrNull()?.Destroy();
        stand = new SceneObject("Board", Transform).At(ballPlace + boardDistance, MatchField.GroundHeight);
        stand.AddSprite(Resources.Sprite("Kicks", "target-stand"), TargetPiece.Order - 1);
        pieces.Clear();
        for (var i = 0; i < values.Length; i++) AddPiece(i);
        GameEffectsController.instance?.MoveTeam1Cannons(ballPlace + boardDistance);
    }

    private void AddPiece(int number)
    {
        var (top, bottom) = (EdgeHeights[number], EdgeHeights[number + 1]);
        var piece = new SceneObject($"Piece {number + 1}", stand!.Transform);
        piece.Transform.LocalPosition = new Vector3(PieceOffset, PictureHeights[number], 0);
        piece.AddComponent<BoxCollider>(box =>
        {
            box.Offset = new Vector3(0, (top + bottom) / 2 - PictureHeights[number], 0);
            box.Size = new Vector2(Thickness, top - bottom);
        });
        pieces.Add(piece.AddComponent<TargetPiece>(target => target.Build(number + 1, values[number])));
        pieces[^1].Hit.Add(OnPieceHit);
    }

    /// <summary>Returns the number of hits that each piece has taken: 1 has cracked it, 2 have broken it.</summary>
    protected override int[] GetTargetState() => [.. pieces.Select(static piece => piece.Broken ? 2 : piece.Cracked ? 1 : 0)];

    protected override void RestoreTargets(int[] state)
    {
        foreach (var (piece, hits) in pieces.Zip(state)) piece.Restore(cracked: hits > 0, broken: hits > 1);
    }

    /// <summary>Nearest point to the ball on any unbroken piece. Its x is float.MaxValue if all pieces are broken.</summary>
    protected override Vector3 PossibleHit =>
        Enumerable.Range(0, pieces.Count).Where(i => !pieces[i].Broken).Select(NearestPointOfPiece)
            .Append(new Vector3(float.MaxValue, 0, 0)).MinBy(static place => Vector3.DistanceSquared(place, Ball.rb.Position));

    private Vector3 NearestPointOfPiece(int number)
    {
        var (top, bottom) = (MatchField.GroundHeight + EdgeHeights[number], MatchField.GroundHeight + EdgeHeights[number + 1]);
        return new Vector3(ballPlace + boardDistance, Math.Clamp(Ball.rb.Position.Y, bottom, top), 0);
    }

    private void OnPieceHit(int value, Vector3 place)
    {
        Score(value, place);
        if (pieces.TrueForAll(piece => piece.Broken)) SoundController.instance?.PlayOneShot("targetCleared");
    }
}
