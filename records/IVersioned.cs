namespace FumbleStar;

/// <summary>A record that is replaced by a newer one with the same Id.</summary>
public interface IVersioned
{
    int Id { get; }

    /// <summary>Unix seconds of its last change.</summary>
    long Timestamp { get; }
}
