using Orvane.UI;

namespace FumbleStar;

/// <summary>Confetti that falls over a screen without end: in a dense cloud at first, then evenly.</summary>
public sealed class ConfettiRain : InterfaceComponent
{
    private const int Pieces = 70;
    private const float Shading = 45; // largest change of a piece's brightness, on a scale to 255
    private const float Swing = 40, Slowest = 160, Fastest = 380; // pixels to each side; falling speed in pixels per second

    private static readonly string[] colors = ["#ffc531", "#3ecf6b", "#ef4b4b", "#4fb7f0", "#f6f3e8"];

    private sealed class Piece
    {
        public required RectTransform Paper;
        public float Speed, Phase, Turn;
        public Vector2 Place;
    }

    private readonly List<Piece> pieces = [];

    /// <param name="color">Colour of most pieces, in lighter and darker shades. Null for pieces of all colours.</param>
    public static ConfettiRain Create(Transform parent, Color? color = null) =>
        Widgets.Layer(parent, "Confetti").Object.AddComponent<ConfettiRain>(rain => rain.AddPieces(color));

    private void AddPieces(Color? color)
    {
        GetComponent<CanvasGroup>()!.CatchesPointers = false;
        var random = World.CosmeticRandom;
        var shades = new ColorPalette
        {
            generationAlgorithm = ColorPalette.ColorPaletteGenerationAlgorithm.RandomOffset,
            offsetColor = color ?? Color.White, offsetOffset = Shading,
        };
        shades.GenerateNewPalette(random);
        for (var i = 0; i < Pieces; i++)
        {
            pieces.Add(new Piece
            {
                Paper = Paper(Transform, color is not null && i % 3 > 0 ? random.Pick(shades.colors).WithAlpha(1) : null),
                Speed = random.Range(Slowest, Fastest), Phase = random.Range(0f, MathF.Tau), Turn = random.Range(-200f, 200f),
                Place = new Vector2(random.Range(-0.52f, 0.52f), random.Range(0.5f, 1.3f)),
            });
        }
    }

    /// <summary>Creates one piece of confetti.</summary>
    /// <param name="color">Null for a random colour.</param>
    internal static RectTransform Paper(Transform parent, Color? color = null)
    {
        var outline = new SceneObject("Piece", parent).AddComponent<Image>().Sized(24, 24);
        (outline.Color, outline.CatchesPointers) = (Palette.Ink, false);
        var paper = new SceneObject("Paper", outline.Transform).AddComponent<Image>().Sized(17, 17);
        (paper.Color, paper.CatchesPointers) = (color ?? Color.Html(outline.World.CosmeticRandom.Pick(colors)), false);
        return outline.RectTransform;
    }

    protected override void OnFrame()
    {
        var (window, time) = (RectTransform.Size, (float)(Clock.RealTime % 1000));
        foreach (var piece in pieces)
        {
            piece.Place.Y -= piece.Speed * Clock.RealDelta / window.Y;
            if (piece.Place.Y < -0.55f) piece.Place.Y += 1.2f;
            piece.Paper.AnchoredPosition = piece.Place * window + new Vector2(Swing * MathF.Sin(time * 2 + piece.Phase), 0);
            piece.Paper.LocalRotation = Angles.AroundZ(piece.Turn * time + piece.Phase * 57);
            // A scale of less than 0.3 would break the edges into dots.
            piece.Paper.LocalScale = new Vector3(MathF.Cos(time * 3 + piece.Phase) * 0.4f + 0.7f, 1, 1);
        }
    }
}
