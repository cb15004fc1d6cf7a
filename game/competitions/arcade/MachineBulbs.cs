namespace FumbleStar;

/// <summary>
/// Light bulbs around the sign of an arcade machine. They light up from left to right. Then every fourth column is dark, and the dark
/// columns move along slowly.
/// </summary>
public sealed class MachineBulbs : InterfaceComponent
{
    // Number of bulbs in a row, and their positions and size in pixels of the sign.
    private const int Columns = 12;
    private const float First = 60, Distance = 32.7f, Size = 9;
    private static readonly float[] rows = [18, 96.5f];

    // Real seconds until all bulbs are lit, and then until the dark columns move on by one.
    private const float LightTime = 0.6f, StepTime = 0.28f;
    private const int DarkInterval = 4; // every fourth column of bulbs is dark

    private static readonly Color dark = Color.Html("#a8681c");

    private readonly List<Image> covers = []; // dark discs over the bulbs, column by column
    private double litSince = double.NegativeInfinity;

    /// <param name="sign">The arcade machine whose sign gets the bulbs.</param>
    public static MachineBulbs AddTo(Transform sign) => Widgets.Layer(sign, "Bulbs").Object.AddComponent<MachineBulbs>();

    protected override void OnWake()
    {
        for (var i = 0; i < Columns; i++)
            foreach (var row in rows)
            {
                var cover = Widgets.Picture(Transform, "disc").Sized(Size, Size);
                cover.Anchored(Anchors.UpperLeft);
                cover.RectTransform.AnchoredPosition = new Vector2(First + i * Distance, -row);
                (cover.Color, cover.CatchesPointers) = (dark, false);
                covers.Add(cover);
            }
    }

    public void LightUp() => litSince = Clock.RealTime;

    protected override void OnFrame()
    {
        var lit = (Clock.RealTime - litSince) / LightTime * Columns;
        var gap = (int)(Clock.RealTime / StepTime) % DarkInterval;
        for (var i = 0; i < covers.Count; i++)
        {
            var column = i / rows.Length;
            covers[i].Enabled = lit < Columns ? column > lit : column % DarkInterval == gap;
        }
    }
}
