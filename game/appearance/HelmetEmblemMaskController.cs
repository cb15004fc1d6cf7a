namespace FumbleStar;

/// <summary>
/// Clips an emblem to the shell of its helmet while the emblem is scaled up. Only for figures on screens: on the field, emblems never
/// change their size.
/// </summary>
public sealed class HelmetEmblemMaskController : Component
{
    /// <summary>How far the mask's range of sorting orders reaches behind the emblem's order, and in front of it.</summary>
    private const int OrdersBehind = 3, OrdersInFront = 5;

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
            controller.mask = shell.AddComponent<SpriteMask>(static mask =>
                (mask.Sprite, mask.CustomRange) = (Resources.Sprite("Helmets", "Helmet_Base"), true));
            controller.SetOrder();
        });
    }

    /// <summary>Adjusts the mask's sorting orders after that of the emblem has changed.</summary>
    public void SetOrder()
    {
        mask.SortingLayer = mask.BackSortingLayer = mask.FrontSortingLayer = emblem.SortingLayer;
        (mask.BackSortingOrder, mask.FrontSortingOrder) = (emblem.SortingOrder - OrdersBehind, emblem.SortingOrder + OrdersInFront);
    }
}
