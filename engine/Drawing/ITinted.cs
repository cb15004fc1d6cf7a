namespace Engine;

/// <summary>A component that shows something in a colour, which clips and tweens can change.</summary>
public interface ITinted
{
    Color Color { get; set; }
}
