namespace FumbleStar;

/// <summary>Speed and size of the fans' movements, either while they are calm or while they cheer.</summary>
public sealed class CrowdBeat
{
    /// <summary>
    /// frameTimeRange: least and most seconds for which a sprite is shown. scaleTimeRange: least and most seconds in which the fans grow
    /// and shrink once.
    /// </summary>
    public Vector2 frameTimeRange = Vector2.One, scaleTimeRange = Vector2.One;

    /// <summary>How far the fans' scale rises above its initial value, and falls below it, on each axis.</summary>
    public Vector3 scaleMod;

    internal float nextFrameTime, nextScaleTime;

    internal void PickTimes(SeededRandom chance) =>
        (nextFrameTime, nextScaleTime) = (chance.Range(frameTimeRange), chance.Range(scaleTimeRange));
}

/// <summary>
/// Decides when fans switch to their next sprites, and animates their scale. Calm fans grow and shrink evenly. Cheering fans do it
/// abruptly, which looks like jumping.
/// </summary>
public sealed class CrowdAnimation(Transform transform, CrowdBeat normal, CrowdBeat cheering)
{
    private readonly Vector3 initialScale = transform.LocalScale;
    private float frameTimer, scaleTimer;

    /// <returns>True if the next sprites are due.</returns>
    public bool Advance(CrowdGroup.CrowdState state, float seconds, SeededRandom chance)
    {
        var beat = state == CrowdGroup.CrowdState.Cheering ? cheering : normal;
        frameTimer += seconds;
        scaleTimer += seconds;
        var due = frameTimer > beat.nextFrameTime;
        if (due)
        {
            beat.nextFrameTime = chance.Range(beat.frameTimeRange);
            frameTimer = 0;
        }
        if (scaleTimer > beat.nextScaleTime)
        {
            beat.nextScaleTime = chance.Range(beat.scaleTimeRange);
            scaleTimer = 0;
        }
        else if (beat.nextScaleTime > 0) AnimateScale(state, beat);
        return due;
    }

    private void AnimateScale(CrowdGroup.CrowdState state, CrowdBeat beat)
    {
        var half = beat.nextScaleTime / 2;
        var rising = scaleTimer < half;
        var share = (rising ? scaleTimer : scaleTimer - half) / half;
        var (low, high) = (initialScale - beat.scaleMod, initialScale + beat.scaleMod);
        var target = rising ? high : low;
        var from = state == CrowdGroup.CrowdState.Cheering ? transform.LocalScale : rising ? low : high;
        transform.LocalScale = Vector3.Lerp(from, target, share);
    }
}
