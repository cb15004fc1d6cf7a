namespace FumbleStar;

/// <summary>What flies about when something is unpacked: dust where the pack lands, its laces and shreds, and confetti.</summary>
/// <param name="behind">The layer behind the pack and its cards.</param>
/// <param name="before">The one before them.</param>
internal sealed class StageScraps(Transform stage, int behind, int before)
{
    private const float Unit = 100; // of the canvas

    private readonly ParticleSystem laces = Widgets.Effect(stage, "PackLace", Unit, before), shreds = Widgets.Effect(stage, "PackTorn", Unit, before);
    private readonly ParticleSystem confetti = Widgets.Effect(stage, "PrizeConfetti", Unit, behind), dust = Widgets.Effect(stage, "PackLands", Unit, behind);

    public void RaiseDust() => dust.Play();

    public void Tear() => shreds.Play();

    /// <summary>The laces jump off, from the ends inwards, as one hears them.</summary>
    public IEnumerator<Wait> Unlace()
    {
        const int count = 8;
        const float pause = 0.058f, end = 270, step = 35;
        for (var i = 0; i < count; i++)
        {
            laces.Transform.LocalPosition = new Vector3((i % 2 == 0 ? -1 : 1) * (end - i * step), 10, 0);
            laces.Emit(1);
            yield return Wait.RealSeconds(pause);
        }
    }

    /// <summary>Confetti in a thing's own colours, as far as paper shows them, or in those of its pack.</summary>
    public void Throw(Chest pack, Item? thing = null)
    {
        const float light = 0.6f;
        var own = thing is Jersey jersey ? [jersey.ColorBase, jersey.ColorOverlay] : thing?.GetItemColors(); // second among a jersey's is a style
        var colors = own is [not 0, _, ..] or [_, not 0, ..] ? Array.ConvertAll(own, ColorUtils.ColorFromInt) : [pack.ConfettiColor, Color.White];
        var main = Array.FindIndex(colors, static color => color.R <= light || color.G <= light || color.B <= light);
        confetti.Dye("team", [main < 0 ? pack.ConfettiColor : colors[main], colors[1]]);
        confetti.Play();
    }

    /// <summary>Confetti would lie before the cinema.</summary>
    public bool Confetti { set => confetti.Object.SetActive(value); }
}
