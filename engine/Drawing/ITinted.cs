namespace Engine;

/// <summary>A component with a colour that animation clips and tweens can change.</summary>
public interface ITinted
{
    Color Color { get; set; }
}
