namespace FumbleStar;

/// <summary>Shows the score of the match on the side of the blimp.</summary>
public sealed class BlimpScore : Component
{
    /// <summary>Centre and size of the board, in units of the blimp's drawing.</summary>
    private static readonly Vector2 boardCenter = new(227, 90), boardSize = new(146, 44);

    private const float LetterSize = 0.38f;

    private TextRenderer letters = null!;
    private (int Team1, int Team2) shown = (-1, -1);

    public static BlimpScore AddTo(SceneObject blimp, Sprite drawing, int order)
    {
        var board = new SceneObject("Board", blimp.Transform);
        var place = new Vector3(boardCenter.X - drawing.Pivot.X, drawing.Pivot.Y - boardCenter.Y, 0);
        board.Transform.LocalPosition = place / drawing.UnitsPerWorldUnit;
        board.AddComponent<SpriteRenderer>(plate =>
        {
            (plate.Sprite, plate.Size) = (Sprite.White, boardSize / drawing.UnitsPerWorldUnit);
            (plate.Color, plate.SortingOrder) = (Color.Html("#2a2458"), order);
        });
        return board.AddComponent<BlimpScore>(score =>
            score.letters = new SceneObject("Score", board.Transform).AddComponent<TextRenderer>(letters =>
            {
                (letters.Size, letters.FontStyle) = (LetterSize, FontStyle.Sport);
                (letters.Color, letters.SortingOrder) = (Color.Html("#ffd27a"), order + 1);
            }));
    }

    protected override void OnFrame()
    {
        var game = CurrentGame.Instance;
        if (shown == (game.Team1Score, game.Team2Score)) return;
        shown = (game.Team1Score, game.Team2Score);
        letters.Text = $"{shown.Team1}:{shown.Team2}";
    }
}
