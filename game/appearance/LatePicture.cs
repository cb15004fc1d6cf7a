namespace FumbleStar;

/// <summary>A picture that has to be taken before it can be shown. Those that nobody has seen yet come one after another, so that a row of them halts nothing.</summary>
public sealed class LatePicture : Component
{
    private Image image = null!;
    private Func<Vector2, Sprite?>? picture;

    /// <param name="picture">Gets the size of the place.</param>
    /// <param name="keepsOld">What is seen there stays until the new one has come.</param>
    public static void Put(Image place, Func<Vector2, Sprite?> picture, bool keepsOld = false)
    {
        var late = place.GetComponent<LatePicture>() ?? place.Object.AddComponent<LatePicture>(late => late.image = place);
        (late.picture, late.Enabled) = (picture, true);
        place.Enabled &= keepsOld;
        late.Take();
    }

    protected override void OnLateFrame() => Take();

    private void Take()
    {
        if (MenuPictures.Busy) return;
        image.Sprite = picture!(image.RectTransform.Size);
        (image.KeepAspect, image.Enabled) = (true, image.Sprite is not null);
        Enabled = false;
    }
}
