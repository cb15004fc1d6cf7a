namespace FumbleStar;

/// <summary>Somebody's head and shoulders in his team's shirt, in the place of a picture. He can change the look on his face.</summary>
public sealed class UIPlayerFaceController : Component
{
    private const float GladFor = 0.75f; // seconds

    private static readonly Color shadow = Color.Html("#6f7686");

    private Image image = null!;
    private Player? drawn;
    private Routine? feeling;

    public Player? player;
    public Team? wears;

    /// <summary>So much of the place is only there for hair that stands up.</summary>
    public float headroom;

    /// <summary>How much larger than it was drawn the place is seen.</summary>
    public float magnified = 1;

    public static UIPlayerFaceController On(Image place) =>
        place.GetComponent<UIPlayerFaceController>() ?? place.Object.AddComponent<UIPlayerFaceController>(face => face.image = place);

    /// <summary>Whom one doesn't have yet is a shadow.</summary>
    public bool drawGrayscale { set => (image.Material, image.Color) = value ? (Material.Grey, shadow) : (null, Color.White); }

    public void DrawFace(Expression expression = Expression.Happy)
    {
        feeling?.Stop();
        if (player is not { } who || wears is not { } team) return;
        LatePicture.Put(image, size => MenuPictures.Portrait(who, team, size * magnified, expression, headroom * magnified), keepsOld: drawn?.Id == who.Id); // nobody loses his head meanwhile
        drawn = who;
    }

    /// <summary>He has seen something, and comes round after a moment.</summary>
    public void FeelShortly(Expression expression)
    {
        DrawFace(expression);
        RestartRoutine(ref feeling, ComeRound());

        IEnumerator<Wait> ComeRound()
        {
            yield return Wait.RealSeconds(GladFor);
            feeling = null;
            DrawFace();
        }
    }
}
