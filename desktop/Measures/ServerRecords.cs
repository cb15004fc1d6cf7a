using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using FumbleStar;
using Office;

namespace Desktop;

/// <summary>Gives the monkey test access to the users and payments that the local server has stored.</summary>
public sealed class ServerRecords : IServerRecords
{
    private readonly OfficeServer office;
    private readonly ConcurrentQueue<Payment> payments = new(); // the server adds to it from its own threads

    public ServerRecords(OfficeServer office) => (this.office, office.OnPayment) = (office, payments.Enqueue);

    public User? Find(int id) => office.Find(id);
    public bool TryTakePayment([NotNullWhen(true)] out Payment? payment) => payments.TryDequeue(out payment);
}
