namespace FumbleStar;

/// <summary>Breaks where it is hit: pieces near enough fly off as bodies of their own.</summary>
public sealed class ShatterController : Component
{
    /// <summary>The blow comes from so far below the point that was hit.</summary>
    private const float Depth = 2;

    public RigidBody[] myPieces = [];

    public void ShatterAtPoint(Vector3 point, float radius, float shatterForce)
    {
        var from = point - Depth * Transform.Up;
        foreach (var piece in myPieces)
        {
            if (Vector3.Distance(piece.Transform.Position, point) > radius) continue;
            piece.Kinematic = false;
            piece.Velocity = Vector3.Normalize(piece.Transform.Position - from) * World.ShowChance.Range(0.5f * shatterForce, 1.5f * shatterForce);
            piece.Transform.SetParent(null);
        }
    }
}
