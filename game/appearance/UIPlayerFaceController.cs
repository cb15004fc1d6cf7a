namespace FumbleStar;

/// <summary>Shows a portrait of a player in the team's shirt on an image: head and shoulders. The expression can change.</summary>
public sealed class UIPlayerFaceController : Component
{
    private const float ExpressionTime = 0.75f; // seconds for which ShowBriefly shows an expression

    private static readonly Color greyTint = Color.Html("#6f7686");

    private Image image = null!;
    private Player? drawnPlayer;
    private Routine? expressionRoutine;

    public Player? player;
    public Team? kitTeam;

    /// <summary>Part of the height, in canvas units, that is reserved for hair that stands up.</summary>
    public float headroom;

    /// <summary>Scale at which the user sees the picture. The picture is rendered at that size, so that it stays sharp.</summary>
    public float magnified = 1;

    public static UIPlayerFaceController GetOrAddTo(Image place) =>
        place.GetComponent<UIPlayerFaceController>() ?? place.Object.AddComponent<UIPlayerFaceController>(face => face.image = place);

    /// <summary>Shows a dark grey portrait, for players that the user doesn't have.</summary>
    public bool drawGrayscale { set => (image.Material, image.Color) = value ? (Material.Grey, greyTint) : (null, Color.White); }

    public void DrawFace(Expression expression = Expression.Happy)
    {
        expressionRoutine?.Stop();
        if (player is not { } shownPlayer || kitTeam is not { } team) return;
        var isSamePlayer = drawnPlayer?.Id == shownPlayer.Id; // if true, the old picture stays until the new one is ready
        DeferredPicture.Show(image,
            size => MenuPictures.Portrait(shownPlayer, team, size * magnified, expression, headroom * magnified),
            keepsOld: isSamePlayer);
        drawnPlayer = shownPlayer;
    }

    /// <summary>Shows an expression for a moment, then the usual one.</summary>
    public void ShowBriefly(Expression expression)
    {
        DrawFace(expression);
        RestartRoutine(ref expressionRoutine, ShowUsualFaceLater());

        IEnumerator<Wait> ShowUsualFaceLater()
        {
            yield return Wait.RealSeconds(ExpressionTime);
            expressionRoutine = null;
            DrawFace();
        }
    }
}
