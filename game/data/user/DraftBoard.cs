namespace FumbleStar;

/// <summary>
/// The players who are still available in the current draft, and the user's picks. The picks are kept when the screen closes, so that the
/// user can get coins in the store and return. The user pays when the picks are sent to the server, at the end.
/// </summary>
public sealed class DraftBoard : Singleton<DraftBoard>
{
    private readonly List<PlayerDraftDetails> picks = []; // the user's picks, oldest first
    private readonly HashSet<int> takenIds = [];          // ids of players picked by the user or by other teams
    private int[] players = [];                           // ids of all players offered in this draft

    protected override void OnCreated()
    {
        Subscribe(DataManager.OnUserUpdated, CheckOffers);
        Subscribe(CurrentUser.OnUserChanged, CheckOffers);
        CheckOffers();
    }

    /// <summary>
    /// Clears the picks if the server's list of offered players has changed. The list is empty after a draft, and filled for the next one.
    /// </summary>
    private void CheckOffers()
    {
        int[] offered = [.. ItemCollection.Instance.PlayerDraftDetails.Select(static offer => offer.playerId)];
        if (offered.AsSpan().SequenceEqual(players)) return;
        (players, ReservedCoins) = (offered, 0);
        picks.Clear();
        takenIds.Clear();
    }

    /// <summary>Players whom no team has picked yet, in the order in which they are offered.</summary>
    public IEnumerable<PlayerDraftDetails> Available => ItemCollection.Instance.PlayerDraftDetails
        .Where(offer => !takenIds.Contains(offer.playerId))
        .OrderBy(static offer => offer.draftPosition);

    public IEnumerable<int> Picks => picks.Select(static pick => pick.playerId);
    public int PicksLeft => PlayerDraftDetails.MaxPicks - picks.Count;

    /// <summary>Coins for the picks so far, which the server will take at the end.</summary>
    public int ReservedCoins { get; private set; }

    public void Pick(PlayerDraftDetails offer)
    {
        picks.Add(offer);
        ReservedCoins += offer.cost;
        MarkTaken(offer);
    }

    /// <summary>Marks a player as picked by a team.</summary>
    public void MarkTaken(PlayerDraftDetails offer) => takenIds.Add(offer.playerId);
}
