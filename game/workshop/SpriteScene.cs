using System.Numerics;
using Engine;

namespace FumbleStar;

/// <summary>What sprites can do: tints, flips, sizes, orders, masks and effects, beside each other.</summary>
public static class SpriteScene
{
    public static void Build(Scene scene)
    {
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>(camera =>
        {
            camera.Orthographic = true;
            camera.Background = Color.Html("#4b3d8f");
        });
        Show("ball-spin-1", -7, 3.5f);
        Show("ball-spin-1", -5, 3.5f).FlipX = true;
        Show("ball-spin-1", -3, 3.5f).Color = Color.Html("#66ff88");
        Show("ball-spin-1", -1, 3.5f).Transform.Rotation = Angles.FromEuler(0, 180, 30);
    }

    private static SpriteRenderer Show(string name, float x, float y) =>
        new SceneObject(name).At(x, y).AddComponent<SpriteRenderer>(renderer => renderer.Sprite = Resources.Sprite("Effects", name));
}
