using Engine;

namespace Tests;

/// <summary>Finds visible buttons and labels by their names in the drawing.</summary>
internal static class NamedParts
{
    extension(World world)
    {
        public Button FindButton(string name) => world.FindComponents<Button>().First(button => button.Object.Name == name);
        public List<Label> FindLabels(string name) => world.FindComponents<Label>().FindAll(label => label.Object.Name == name);
    }

    extension(Component screen)
    {
        public Button FindButton(string name) => screen.GetComponentsInChildren<Button>().First(button => button.Object.Name == name);
        public List<Label> FindLabels(string name) => screen.GetComponentsInChildren<Label>().FindAll(label => label.Object.Name == name);
    }
}
