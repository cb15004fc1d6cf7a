using System.Diagnostics.CodeAnalysis;

namespace Tools;

/// <summary>Access to the data that the server has stored, for tests and simulations. The game itself gets its data by requests.</summary>
public interface IServerRecords
{
    User? Find(int id);

    /// <summary>Removes and returns the oldest payment to or from a user that was not taken yet. Returns false if there is none.</summary>
    bool TryTakePayment([NotNullWhen(true)] out Payment? payment);
}
