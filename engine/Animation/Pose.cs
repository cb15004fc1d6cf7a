namespace Engine;

/// <summary>The values and pictures of everything that an animator moves, at one moment.</summary>
internal sealed class Pose(Bindings bindings)
{
    private float[] numbers = [];
    private string[] pictures = [];
    private float[]? keptTurns; // last difference from a blended pose to this one, in degrees for angles; null if not kept

    /// <summary>Resets the pose to what the game has set, without any clip.</summary>
    public void Clear()
    {
        GrowArrays();
        for (var i = 0; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Neutral;
        Array.Fill(pictures, "");
    }

    /// <summary>Reads the values that are in the scene now.</summary>
    public void ReadScene()
    {
        GrowArrays();
        for (var i = 0; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Current;
    }

    public void CopyFrom(Pose other)
    {
        other.GrowArrays();
        GrowArrays();
        keptTurns = null;
        other.numbers.CopyTo(numbers, 0);
        other.pictures.CopyTo(pictures, 0);
    }

    /// <summary>Blends a clip's values at a time into the pose, for everything that the clip has tracks for.</summary>
    public void BlendClip(BoundClip bound, float time, float share)
    {
        var tracks = bound.Clip.Numbers;
        for (var i = 0; i < bound.Numbers.Length; i++)
            if (bound.Numbers[i] is >= 0 and var place) BlendNumber(place, tracks[i].Curve.Evaluate(time), share);
        for (var i = 0; i < bound.Pictures.Length; i++)
            if (bound.Pictures[i] is >= 0 and var place && bound.Clip.Pictures[i].At(time) is not "" and var picture) pictures[place] = picture;
    }

    /// <summary>
    /// Keeps the direction in which each angle turns away from this pose, even if the other way round becomes shorter. Bones that were
    /// found anywhere, as after a fall, can have half a turn before them.
    /// </summary>
    public void KeepTurnDirections() => keptTurns = new float[numbers.Length];

    /// <summary>Blends the numbers towards another pose by a share. The pictures stay.</summary>
    public void BlendTowards(Pose other, float share)
    {
        other.GrowArrays();
        for (var i = 0; i < numbers.Length; i++)
        {
            var way = DifferenceTo(i, other.numbers[i]);
            if (other.keptTurns is { } turns && bindings.Numbers[i].IsAngle) turns[i] = way += 360 * MathF.Round((turns[i] - way) / 360);
            MoveTowards(i, way, other.numbers[i], share);
        }
    }

    public void Rotate(int place, float degrees) => numbers[place] += degrees;

    /// <summary>Writes the pose to the scene.</summary>
    public void Apply()
    {
        for (var i = 0; i < numbers.Length; i++) bindings.Numbers[i].Set(numbers[i]);
        for (var i = 0; i < pictures.Length; i++) bindings.Pictures[i].Set(pictures[i]);
    }

    private void BlendNumber(int place, float to, float share) => MoveTowards(place, DifferenceTo(place, to), to, share);

    private float DifferenceTo(int place, float to) => bindings.Numbers[place].IsAngle ? Angles.Delta(numbers[place], to) : to - numbers[place];

    private void MoveTowards(int place, float way, float to, float share) => numbers[place] = share >= 1 ? to : numbers[place] + share * way;

    /// <summary>
    /// Makes room for the values of clips that were played for the first time since. They start as the game has set them.
    /// </summary>
    private void GrowArrays()
    {
        if (numbers.Length < bindings.Numbers.Count)
        {
            var old = numbers.Length;
            Array.Resize(ref numbers, bindings.Numbers.Count);
            for (var i = old; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Neutral;
            if (keptTurns is not null) Array.Resize(ref keptTurns, numbers.Length);
        }
        if (pictures.Length < bindings.Pictures.Count)
        {
            var old = pictures.Length;
            Array.Resize(ref pictures, bindings.Pictures.Count);
            Array.Fill(pictures, "", old, pictures.Length - old);
        }
    }
}
