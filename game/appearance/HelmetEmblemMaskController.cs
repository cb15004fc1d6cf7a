namespace FumbleStar;

/// <summary>
/// Keeps an emblem on the shell of its helmet, however large it is. On the field emblems never change their size, and nobody needs it.
/// </summary>
public sealed class HelmetEmblemMaskController : Component
{
    /// <summary>Masked pictures heed the shell from so many orders behind the emblem to so many before it.</summary>
    private const int Behind = 3, Before = 5;

    private SpriteRenderer emblem = null!;
    private SpriteMask mask = null!;

    public static HelmetEmblemMaskController AddTo(SpriteRenderer emblem)
    {
        var shell = new SceneObject("Shell", emblem.Transform) { Layer = emblem.Object.Layer };
        shell.Transform.LocalPosition = -emblem.Transform.LocalPosition;
        emblem.MaskInteraction = MaskInteraction.VisibleInsideMask;
        return emblem.Object.AddComponent<HelmetEmblemMaskController>(controller =>
        {
            controller.emblem = emblem;
            controller.mask = shell.AddComponent<SpriteMask>(static mask => (mask.Sprite, mask.CustomRange) = (Resources.Sprite("Helmets", "Helmet_Base"), true));
            controller.SetOrder();
        });
    }

    /// <summary>The emblem has come to another place among the pictures.</summary>
    public void SetOrder()
    {
        mask.SortingLayer = mask.BackSortingLayer = mask.FrontSortingLayer = emblem.SortingLayer;
        (mask.BackSortingOrder, mask.FrontSortingOrder) = (emblem.SortingOrder - Behind, emblem.SortingOrder + Before);
    }
}
