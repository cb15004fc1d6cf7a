namespace FumbleStar;

/// <summary>Runs glints along the filled part of a bar.</summary>
public sealed class ProgressBarFlashController : InterfaceComponent
{
    private const float Width = 11, Height = 0.5f, Edge = 9; // glint: width in pixels, height relative to the bar; free pixels at both ends
    private const float Slant = -9; // slant of a glint in degrees, the same as at the ends of a bar
    private const float FlashTime = 0.45f, IntervalTime = 0.2f; // seconds that a glint takes; seconds from one glint to the next

    private Image image = null!;

    public static ProgressBarFlashController GetOrAddTo(Image bar) =>
        bar.GetComponent<ProgressBarFlashController>() ?? bar.Object.AddComponent<ProgressBarFlashController>(flash => flash.image = bar);

    public void Flash(int count)
    {
        if (Object.ActiveInHierarchy) StartRoutine(Run(count));
    }

    private IEnumerator<Wait> Run(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var distance = image.FillAmount * RectTransform.Size.X - Width - Edge;
            if (distance <= Edge) yield break;
            var glint = new SceneObject("Glint", Transform).AddComponent<Image>();
            glint.Sized(Width, Height * RectTransform.Size.Y).Pinned(Anchors.Left, Edge, 0);
            (glint.Color, glint.CatchesPointers) = (Color.Html("#fff6d0").WithAlpha(0.85f), false);
            glint.Transform.LocalRotation = Angles.AroundZ(Slant);
            World.Tweens.MoveAnchored(glint.RectTransform, new Vector2(distance, 0), FlashTime).OnRealTime();
            glint.Object.Destroy(afterSeconds: FlashTime);
            yield return Wait.RealSeconds(IntervalTime);
        }
    }
}
