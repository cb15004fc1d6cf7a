namespace FumbleStar;

/// <summary>Makes a picture pop up once and shrink to nothing.</summary>
public sealed class IconFlash : Component
{
    public float defaultScale = 0.025f, growScale = 0.025f;
    public float growTime = 0.5f, shrinkTime = 0.08f; // seconds in which the picture grows, and shrinks

    private Routine? flashing;

    public void Flash() => RestartRoutine(ref flashing, Pop());

    private IEnumerator<Wait> Pop()
    {
        SetScale(defaultScale);
        for (var time = 0f; time < growTime + shrinkTime;)
        {
            yield return Wait.NextFrame;
            time += Clock.Delta;
            SetScale(time < growTime
                ? float.Lerp(defaultScale, growScale, time / growTime)
                : growScale * MathF.Max(0, 1 - (time - growTime) / shrinkTime));
        }
    }

    private void SetScale(float scale) => Transform.LocalScale = new Vector3(scale);
}
