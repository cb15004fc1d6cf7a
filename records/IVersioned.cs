namespace FumbleStar;

/// <summary>A record that a newer one of the same id replaces.</summary>
public interface IVersioned
{
    int Id { get; }

    /// <summary>Unix seconds of its last change.</summary>
    long Timestamp { get; }
}
