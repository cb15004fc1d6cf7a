namespace FumbleStar;

/// <summary>Keeps a label up to date with the user's cash, for screens without the balances at the top.</summary>
public sealed class CurrencyController : Component
{
    public Label? CoinsText; // shows cash, in spite of its name

    protected override void OnWake()
    {
        Subscribe(CurrentUser.OnUserChanged, Show);
        Subscribe(DataManager.OnCurrencyChanged, Show);
        Show();
    }

    private void Show()
    {
        if (CoinsText is not null && CurrentUser.Instance.user?.Currency is { } balance)
            CoinsText.Text = balance.Cash.ToAbbreviatedString(10_000);
    }
}
