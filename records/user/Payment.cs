using Orvane.Data;

namespace FumbleStar;

/// <summary>A change of a user's balance; negative amounts are paid by the user.</summary>
/// <param name="Request">Sequence number of the request since the server's start, from 1. One request can cause several payments.</param>
/// <param name="For">The event that has caused the payment; 0 at a login.</param>
public sealed record Payment(int UserId, int Request, EventID For, int Cash, int Coins);
