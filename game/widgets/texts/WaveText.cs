namespace FumbleStar;

/// <summary>Makes the letters of a text hop one after another, and then the whole text swell a little: <c>label.Wave()</c>.</summary>
public sealed class WaveText : Component
{
    private const float Swell = 0.1f, SwellTime = 0.6f; // scale that is added to the whole text; duration in real seconds

    public float height = 0.5f;      // height of a hop, relative to the text size
    public float waveSpeed = 0.22f;  // seconds that a letter hops; the next letter starts halfway
    public bool onAwake, loop;

    private readonly List<Label> letters = [];

    protected override void OnEnable()
    {
        if (onAwake) Wave();
    }

    protected override void OnDisable() => StopWave();

    /// <summary>Starts a wave, unless one is running.</summary>
    public void Wave()
    {
        if (letters.Count == 0 && Object.ActiveInHierarchy) StartRoutine(Run());
    }

    public void StopWave()
    {
        StopRoutines();
        RestoreText();
    }

    private IEnumerator<Wait> Run()
    {
        SplitLetters();
        do
        {
            for (var i = 0; i < letters.Count; i++) Hop(letters[i], i * waveSpeed / 2);
            yield return Wait.RealSeconds(letters.Count * waveSpeed / 2);
            World.Tweens.Value(this, 0, Swell, SwellTime / 2, more => Transform.LocalScale = new Vector3(1 + more))
                .Ease(Curve.Out).Repeat(2, thereAndBack: true).OnRealTime();
            yield return Wait.RealSeconds(SwellTime);
        }
        while (loop);
        RestoreText();
    }

    private void Hop(Label letter, float delay)
    {
        var place = letter.RectTransform.AnchoredPosition;
        var rise = height * letter.Size;
        World.Tweens.Value(letter, 0, rise, waveSpeed / 2, up => letter.RectTransform.AnchoredPosition = place + new Vector2(0, up))
            .Ease(Curve.Out).After(delay).Repeat(2, thereAndBack: true).OnRealTime();
    }

    /// <summary>Creates a separate label for each letter, and hides the original text.</summary>
    private void SplitLetters()
    {
        var whole = GetComponent<Label>()!;
        for (var i = 0; i < whole.Text.Length; i++)
        {
            if (char.IsWhiteSpace(whole.Text[i])) continue;
            var letter = whole.CloneWithText(Transform, $"{whole.Text[i]}").FillingParent();
            (letter.Horizontal, letter.Size, letter.SmallestSize) = (HorizontalAlignment.Left, whole.UsedSize, 0);
            letter.RectTransform.AnchoredPosition += whole.CaretAt(i) - letter.CaretAt(0);
            letters.Add(letter);
        }
        whole.Enabled = false;
    }

    private void RestoreText()
    {
        if (letters.Count == 0) return;
        foreach (var letter in letters) letter.Object.Destroy();
        letters.Clear();
        Transform.LocalScale = Vector3.One;
        if (GetComponent<Label>() is { } whole) whole.Enabled = true;
    }
}

public static class WavingLabels
{
    /// <summary>Makes the letters of a text hop once, one after another.</summary>
    public static void Wave(this Label label) => label.Object.GetOrAddComponent<WaveText>().Wave();
}
