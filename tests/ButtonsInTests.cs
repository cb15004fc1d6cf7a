using Engine;

namespace Tests;

/// <summary>Finds a visible button by its name in the drawing.</summary>
internal static class ButtonsInTests
{
    extension(World world)
    {
        public Button FindButton(string name) => world.FindComponents<Button>().First(button => button.Object.Name == name);
    }

    extension(Component screen)
    {
        public Button FindButton(string name) => screen.GetComponentsInChildren<Button>().First(button => button.Object.Name == name);
    }
}
