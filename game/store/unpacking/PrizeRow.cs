using Orvane.Audio;

namespace FumbleStar;

/// <summary>Summary of all prizes, in one row or two. Packs among them then move to the middle to be opened.</summary>
internal sealed class PrizeRow(RectTransform place, Prize[] prizes)
{
    // Gap between two cards, and width of a card, in canvas units. At the end, packs move onto one pile in GatherTime real seconds, and get
    // smaller by the factor GatheredScale.
    private const float Gap = 20, CardWidth = 282, GatherTime = 0.3f, GatheredScale = 0.97f;

    private const int MostInOneRow = 9;       // more prizes are divided between two rows, so that their names stay readable
    private const float TwoRowsScale = 0.72f; // largest scale at which two rows fit between the title and the buttons

    private readonly RewardCardController[] cards = new RewardCardController[prizes.Length];
    private readonly int columns = prizes.Length > MostInOneRow ? (prizes.Length + 1) / 2 : prizes.Length;

    private bool HasTwoRows => columns < prizes.Length;
    private float Scale => MathF.Min(HasTwoRows ? TwoRowsScale : 1, place.Size.X / (columns * (CardWidth + Gap) - Gap));

    /// <summary>Drops the card of one prize into the row.</summary>
    public void AddCard(int number)
    {
        var card = cards[number] = RewardCardController.Create(place, prizes[number], isLast: true);
        card.Transform.LocalScale = new Vector3(Scale * place.Size.Y / card.RectTransform.Size.Y);
        card.Pinned(Anchors.Center);
        card.RectTransform.AnchoredPosition = PlaceOf(number);
        card.Move("Show");
        AudioManager.instance?.PlayFromCollection("cardLand");
    }

    /// <summary>Returns the position of a prize's card relative to the middle of all cards.</summary>
    private Vector2 PlaceOf(int number)
    {
        var (row, column) = (number / columns, number % columns);
        var cardsInRow = Math.Min(columns, prizes.Length - row * columns);
        var y = HasTwoRows ? (0.5f - row) * (place.Size.Y * Scale + Gap) : 0;
        return new Vector2((column - (cardsInRow - 1) / 2f) * (CardWidth + Gap) * Scale, y);
    }

    public bool HoldsPacks => Array.Exists(prizes, static prize => prize.Pack is not null);

    public IEnumerator<Wait> GatherPacks()
    {
        for (var i = prizes.Length - 1; i >= 0; i--)
        {
            var card = cards[i];
            if (prizes[i].Pack is null)
            {
                card.Object.Destroy();
                continue;
            }
            card.Transform.SetAsLastSibling();
            card.Move(card.RectTransform.AnchoredX > 0 ? "Right" : "Left");
            card.World.Tweens.MoveAnchored(card.RectTransform, default, GatherTime).Ease(Curve.InOut).OnRealTime();
            card.World.Tweens.Scale(card.Transform, card.Transform.LocalScale.X * GatheredScale, GatherTime).OnRealTime();
        }
        AudioManager.instance?.MenuSwish();
        yield return Wait.RealSeconds(GatherTime);
    }
}
