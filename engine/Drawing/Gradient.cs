namespace Engine;

/// <summary>Colours at positions from 0 to 1, with linear interpolation between them.</summary>
public sealed class Gradient(params (float At, Color Color)[] colors)
{
    public Gradient(Color color) : this((0, color)) { }
    public Gradient(Color from, Color to) : this((0, from), (1, to)) { }

    private readonly (float At, Color Color)[] colors = colors;

    public Color Evaluate(float at)
    {
        if (at <= colors[0].At) return colors[0].Color;
        for (var i = 1; i < colors.Length; i++)
        {
            if (at >= colors[i].At) continue;
            var (from, to) = (colors[i - 1], colors[i]);
            return Color.Lerp(from.Color, to.Color, (at - from.At) / (to.At - from.At));
        }
        return colors[^1].Color;
    }
}
