namespace FumbleStar;

/// <summary>The number on a shirt, put together from drawn digits.</summary>
public sealed class ShirtNumber : Component
{
    /// <summary>Distance between the centres of two digits, in world units.</summary>
    public float Spacing;

    public SpriteRenderer[] Digits = [];

    /// <param name="color">Null hides the number.</param>
    public void Show(int number, Color? color)
    {
        var text = color is null ? "" : $"{number}";
        for (var i = 0; i < Digits.Length; i++)
        {
            Digits[i].Sprite = i < text.Length ? Resources.Sprite("Parts", $"PlayerNumber-{text[i]}") : null;
            Digits[i].Color = color ?? Color.White;
            Digits[i].Transform.LocalPosition = new Vector3((i - (text.Length - 1) / 2f) * Spacing, 0, 0);
        }
    }
}
