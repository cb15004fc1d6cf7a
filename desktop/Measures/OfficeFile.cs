using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using FumbleStar;
using Office;

namespace Desktop;

/// <summary>Lets the game's wanderers look into an office's file.</summary>
public sealed class OfficeFile : IOfficeFile
{
    private readonly OfficeServer office;
    private readonly ConcurrentQueue<Payment> payments = new(); // the office writes in threads of its own

    public OfficeFile(OfficeServer office) => (this.office, office.Cashier) = (office, payments.Enqueue);

    public User? Find(int id) => office.Find(id);
    public bool TryTakePayment([NotNullWhen(true)] out Payment? payment) => payments.TryDequeue(out payment);
}
