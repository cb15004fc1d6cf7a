namespace FumbleStar;

/// <summary>A record that is replaced by a newer one with the same Id.</summary>
public interface IVersioned
{
    int Id { get; }

    /// <summary>Time of the record's last change, in Unix seconds.</summary>
    long Timestamp { get; }
}
