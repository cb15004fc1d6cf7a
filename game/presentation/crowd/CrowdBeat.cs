namespace FumbleStar;

/// <summary>How people move while they are in a mood.</summary>
public sealed class CrowdBeat
{
    /// <summary>Seconds between two pictures, and for one swing of the size: each time drawn between the two.</summary>
    public Vector2 frameTimeRange = Vector2.One, scaleTimeRange = Vector2.One;

    /// <summary>How far the size swings to both sides.</summary>
    public Vector3 scaleMod;

    internal float nextFrameTime, nextScaleTime;

    internal void DrawTimes(Chance chance) => (nextFrameTime, nextScaleTime) = (chance.Range(frameTimeRange), chance.Range(scaleTimeRange));
}

/// <summary>
/// Shows pictures in turn and lets a size swing, in the beat of the present mood. Calm people breathe evenly from the lower to
/// the upper size and back. Who cheers jumps up and sinks: each frame goes a part of the way that is left.
/// </summary>
public sealed class CrowdDance(Transform transform, CrowdBeat normal, CrowdBeat cheering)
{
    private readonly Vector3 initialScale = transform.LocalScale;
    private float frameTimer, scaleTimer;

    /// <returns>Whether the next pictures are due.</returns>
    public bool Advance(CrowdGroup.CrowdState state, float seconds, Chance chance)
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
        else if (beat.nextScaleTime > 0) Swing(state, beat);
        return due;
    }

    private void Swing(CrowdGroup.CrowdState state, CrowdBeat beat)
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
