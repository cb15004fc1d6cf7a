namespace FumbleStar;

/// <summary>
/// Shows a picture that has to be rendered first. Only one new picture is rendered per frame, so that a row of them causes no stutter.
/// </summary>
public sealed class DeferredPicture : Component
{
    private Image image = null!;
    private Func<Vector2, Sprite?>? render;

    /// <param name="picture">Renders the picture, or takes it from the cache, for the size of the image.</param>
    /// <param name="keepsOld">Shows the old picture until the new one is ready.</param>
    public static void Show(Image place, Func<Vector2, Sprite?> picture, bool keepsOld = false)
    {
        var deferred = place.Object.GetOrAddComponent<DeferredPicture>();
        (deferred.image, deferred.render, deferred.Enabled) = (place, picture, true);
        place.Enabled &= keepsOld;
        deferred.TryRender();
    }

    protected override void OnLateFrame() => TryRender();

    private void TryRender()
    {
        if (MenuPictures.IsBusy) return;
        image.Sprite = render!(image.RectTransform.Size);
        (image.KeepAspect, image.Enabled) = (true, image.Sprite is not null);
        Enabled = false;
    }
}
