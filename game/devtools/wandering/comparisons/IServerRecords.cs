using System.Diagnostics.CodeAnalysis;

namespace FumbleStar;

/// <summary>The data that the server has stored, for the comparisons. The game itself never reads it.</summary>
public interface IServerRecords
{
    User? Find(int id);

    /// <summary>Takes the next payment to or from a user, in the order in which they were made. False if there is none.</summary>
    bool TryTakePayment([NotNullWhen(true)] out Payment? payment);
}
