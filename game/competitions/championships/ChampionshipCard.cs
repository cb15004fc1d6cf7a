using Orvane.Audio;

namespace FumbleStar;

/// <summary>A championship's poster: dark and with a padlock while locked, with stars once it was won.</summary>
public sealed class ChampionshipCard : InterfaceComponent
{
    /// <summary>Seconds in which a poster is rolled up when its championship begins.</summary>
    public const float RollTime = 0.5f;

    private const float RingWidth = 16; // pixels

    private static readonly Color dark = Color.Html("#241d3c");

    private static readonly Dictionary<string, string> paperColors = new()
    {
        ["mudpuddle-plate"] = "#7cab4a", ["teapot-series"] = "#5aa9c9", ["duckpond-dash"] = "#37b2d6", ["lantern-nights"] = "#6f5cc0",
        ["volcano-week"] = "#d0624c", ["frostbite-open"] = "#8fc4e8", ["hourglass-classic"] = "#d9a94e", ["golden-laces"] = "#9a68d8",
    };

    public Championship championship = null!;

    /// <summary>Focus ring, shown while the poster is selected. It is a part of the poster, so that it rolls up too.</summary>
    public SceneObject Ring { get; private set; } = null!;

    private DrawnPart poster = null!;
    private Animator moves = null!;

    /// <summary>True if the user hasn't won the previous championship yet. The first championship is never locked.</summary>
    public bool locked => IsLocked(championship);

    public bool IsCompleted => WasWon(championship.Index);

    internal static bool IsLocked(Championship championship) => championship.Index > 0 && !WasWon(championship.Index - 1);

    private static bool WasWon(int index) =>
        CurrentUser.Instance.user?.Championships.Any(run =>
            run.Completed && ItemCollection.Instance.Championships.ById(run.ChampionshipId)?.Index == index) == true;

    protected override void OnWake()
    {
        poster = new DrawnPart(Widgets.Layer(Transform, "Poster").RectTransform).ReplaceContents("championship-select/posters/poster-3");
        poster.Box.Pivot = Anchors.Top; // the poster hangs from its pin
        var ring = Widgets.Picture(poster.Box, "ring-upright").FillingParent(new Padding(-RingWidth));
        (ring.CatchesPointers, Ring) = (false, ring.Object);
        ring.RectTransform.SetAsFirstSibling(); // behind the paper
        moves = poster.Object.GetOrAddAnimator("poster");
        poster.Text("name").Text = championship.Name.ToUpperInvariant();
        poster.Text("fee").Text = $"{championship.EntryFee:N0}";
        poster.Picture("badge").Sprite = SpriteManager.Instance.GetChampionshipSprite(championship.ShortCode);
    }

    /// <summary>Updates the poster to the user's progress.</summary>
    public void Draw()
    {
        var paper = Color.Html(paperColors.GetValueOrDefault(championship.ShortCode, "#5aa9c9"));
        poster.Tint("paper", locked ? Color.Lerp(paper, dark, 0.6f) : paper);
        poster.Picture("badge").Color = Color.White.WithAlpha(locked ? 0.45f : 1);
        poster.Text("fee").Color = Palette.ForPriceOnPaper(MenuBarController.CheckBalance(championship.EntryFee, 0));
        poster.Show("padlock", locked);
        poster.Show("done", IsCompleted);
    }

    /// <summary>
    /// Marks the poster in the middle of the row with two pins. It shows its entry fee even if the championship was won, since it can
    /// be played again.
    /// </summary>
    public void SetFocus(bool focus)
    {
        poster.Show("pin", !focus);
        poster.Show("pin-left", focus);
        poster.Show("pin-right", focus);
        poster.Show("stars", !focus && IsCompleted);
        poster.Show("entry-fee", focus || !IsCompleted);
    }

    /// <summary>Swings the poster, because the championship is still locked.</summary>
    public void Refuse()
    {
        moves.SetTrigger("Swing");
        AudioManager.instance?.PlayFromCollection("posterSwings");
    }

    /// <summary>Rolls the poster up, because its championship begins.</summary>
    public void RollUp()
    {
        moves.SetTrigger("Roll");
        AudioManager.instance?.PlayFromCollection("posterRolls");
    }
}
