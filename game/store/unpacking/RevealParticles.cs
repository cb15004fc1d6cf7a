namespace FumbleStar;

/// <summary>Particle effects of the unpacking screen: dust where a pack lands, its laces and shreds, and confetti.</summary>
/// <param name="behind">Sorting order behind the pack and its cards.</param>
/// <param name="before">Sorting order in front of the pack and its cards.</param>
internal sealed class RevealParticles(Transform stage, int behind, int before)
{
    private const float Unit = 100; // canvas pixels per effect unit

    private readonly ParticleSystem laces = Widgets.Effect(stage, "PackLace", Unit, before);
    private readonly ParticleSystem shreds = Widgets.Effect(stage, "PackTorn", Unit, before);
    private readonly ParticleSystem confetti = Widgets.Effect(stage, "PrizeConfetti", Unit, behind);
    private readonly ParticleSystem dust = Widgets.Effect(stage, "PackLands", Unit, behind);

    public void RaiseDust() => dust.Play();

    public void ThrowShreds() => shreds.Play();

    /// <summary>Makes the pack's laces fly off one by one, from both ends to the middle, in time with their sounds.</summary>
    public IEnumerator<Wait> ThrowLaces()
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

    /// <summary>Throws confetti in the item's colours. The pack's colour is used if the item has none, or only light ones.</summary>
    public void ThrowConfetti(Chest pack, Item? item = null)
    {
        const float light = 0.6f;
        // The second number that GetItemColors returns for a jersey is a style, not a colour.
        var own = item is Jersey jersey ? [jersey.ColorBase, jersey.ColorOverlay] : item?.GetItemColors();
        var colors = own is [not 0, _, ..] or [_, not 0, ..]
            ? Array.ConvertAll(own, ColorUtils.ColorFromInt)
            : [pack.ConfettiColor, Color.White];
        var main = Array.FindIndex(colors, static color => color.R <= light || color.G <= light || color.B <= light);
        confetti.SetColors("team", [main < 0 ? pack.ConfettiColor : colors[main], colors[1]]);
        confetti.Play();
    }

    /// <summary>False while an advert plays, which the confetti would cover.</summary>
    public bool IsConfettiVisible { set => confetti.Object.SetActive(value); }
}
