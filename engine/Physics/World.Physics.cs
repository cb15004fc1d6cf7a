/*
 * Gives each world a physics space of its own, created along with the world.
 */
namespace Engine;

public sealed partial class World
{
    public PhysicsSpace Physics { get; } = new();
}
