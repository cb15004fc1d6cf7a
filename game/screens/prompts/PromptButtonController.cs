namespace FumbleStar;

/// <summary>Shows hints beside a button of the menu. Each hint has a name, by which its text is found.</summary>
public sealed class PromptButtonController : Component
{
    private const float OnScreen = 3; // seconds for which a hint is shown; longer if the text is long

    private static readonly Vector3 handOffset = new(-1, 0, 0);
    private static readonly Vector2 margin = new(50, 50); // margin around the button that isn't darkened

    public Vector3 offset;      // offset from the button's centre to the bubble
    public float textWidth, scaleFactor = 1;

    /// <summary>Gets or adds this component on a button, and sets the distance from the button's centre to the bubble.</summary>
    public static PromptButtonController At(Transform thing, float beside = 0, float above = 0)
    {
        var speaker = thing.Object.GetOrAddComponent<PromptButtonController>();
        speaker.offset = new Vector3(beside, above, 0);
        return speaker;
    }

    /// <returns>The speech bubble, which destroys itself after a while. Null in scenes without hints.</returns>
    public PromptController? ShowPrompt(string key) =>
        MenuPromptController.instance?.ShowPrompt(key, Transform, offset, textWidth, scaleFactor, autoHide: true, OnScreen);

    /// <param name="num">Number that is inserted into the text.</param>
    /// <returns>The speech bubble, which destroys itself after a while. Null in scenes without hints.</returns>
    public PromptController? ShowPrompt(string key, int num) =>
        MenuPromptController.instance?.ShowPrompt(key, num, Transform, offset, textWidth, scaleFactor, autoHide: true, OnScreen);

    /// <summary>Shows an animated hand on the button, and blocks presses elsewhere.</summary>
    public void ShowTapPrompt(string key) => MenuPromptController.instance?.ShowTapPrompt(key, Transform, offset, handOffset, margin);
}
