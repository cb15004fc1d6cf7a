namespace Engine;

/// <remarks>Defines which colliders can collide, by layer and by group.</remarks>
public sealed partial class PhysicsSpace
{
    private const int LayerCount = 32;

    private readonly int[] layersMet = Enumerable.Repeat(AllLayers, LayerCount).ToArray();
    private int colliderIds;

    /// <summary>Sets whether objects of two layers, 0 to 31, can collide. By default, all can.</summary>
    public void SetLayerCollision(int a, int b, bool collide)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)a, (uint)LayerCount, nameof(a));
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)b, (uint)LayerCount, nameof(b));
        Set(ref layersMet[a], b);
        Set(ref layersMet[b], a);
        foreach (var collider in colliders) collider.RecheckContacts();

        void Set(ref int layers, int other) => layers = collide ? layers | 1 << other : layers & ~(1 << other);
    }

    internal bool CanCollide(Collider a, Collider b) =>
        (layersMet[a.Object.Layer % LayerCount] >> b.Object.Layer & 1) != 0
        && (a.Group == 0 || a.Group != b.Group);

    /// <summary>Returns a number that identifies a pair of colliders, in either order. Pairs are sorted by this number.</summary>
    internal static ulong PairOf(Collider a, Collider b) =>
        a.Id < b.Id ? (ulong)a.Id << 32 | (uint)b.Id : (ulong)b.Id << 32 | (uint)a.Id;

    internal int NextColliderId() => ++colliderIds;
}
