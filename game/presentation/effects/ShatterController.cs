namespace FumbleStar;

/// <summary>Breaks an object where it is hit: pieces within the radius fly off as separate bodies.</summary>
public sealed class ShatterController : Component
{
    /// <summary>The pieces fly away from a point this far below the hit.</summary>
    private const float PushDepth = 2;

    public RigidBody[] myPieces = [];

    public void ShatterAtPoint(Vector3 point, float radius, float shatterForce)
    {
        var from = point - PushDepth * Transform.Up;
        foreach (var piece in myPieces)
        {
            if (Vector3.Distance(piece.Transform.Position, point) > radius) continue;
            piece.Kinematic = false;
            piece.Velocity = Vector3.Normalize(piece.Transform.Position - from) * World.CosmeticRandom.Range(0.5f * shatterForce, 1.5f * shatterForce);
            piece.Transform.SetParent(null);
        }
    }
}
