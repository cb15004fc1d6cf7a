using Orvane.Data;

namespace FumbleStar;

/// <summary>Money that has come to a user or gone at once: a line of a statement.</summary>
/// <param name="Request">Counted by the office since it has opened: one may bring several sums.</param>
/// <param name="For">The event that it answers; 0 at a login.</param>
public sealed record Payment(int UserId, int Request, EventID For, int Cash, int Coins);
