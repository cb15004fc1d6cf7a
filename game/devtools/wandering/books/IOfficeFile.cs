using System.Diagnostics.CodeAnalysis;

namespace FumbleStar;

/// <summary>What the office has written down, for books to be held against. The game itself never sees it.</summary>
public interface IOfficeFile
{
    User? Find(int id);

    /// <summary>Each sum that has come or gone comes once, in its order.</summary>
    bool TryTakePayment([NotNullWhen(true)] out Payment? payment);
}
