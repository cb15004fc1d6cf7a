namespace FumbleStar;

/// <summary>Changes the expression of a random player in a strip of cards every few seconds.</summary>
internal sealed class RandomExpressions : Component
{
    private static readonly Expression[] expressions = [Expression.Normal, Expression.Normal, Expression.Normal, Expression.Shocked, Expression.Angry];

    private const float ShortestPause = 0.8f, LongestPause = 3; // seconds between two faces

    public CardStrip Strip = null!;

    protected override void OnEnable() => StartRoutine(ChangeExpressions());

    private IEnumerator<Wait> ChangeExpressions()
    {
        while (true)
        {
            yield return Wait.RealSeconds(World.CosmeticRandom.Range(ShortestPause, LongestPause));
            var cards = Strip.Cards.OfType<PlayerItemCardController>().Where(static card => card.Lock is null).ToArray();
            if (cards.Length > 0) World.CosmeticRandom.Pick(cards).Face.ShowBriefly(World.CosmeticRandom.Pick(expressions));
        }
    }
}
