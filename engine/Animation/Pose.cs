namespace Engine;

/// <summary>What everything that an animator moves looks like at one moment, in the words of its clips.</summary>
internal sealed class Pose(Bindings bindings)
{
    private float[] numbers = [];
    private string[] pictures = [];
    private float[]? ways; // by which angles have last led back to it

    /// <summary>Leaves everything as the game put it.</summary>
    public void Clear()
    {
        MakeRoom();
        for (var i = 0; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Neutral;
        Array.Fill(pictures, "");
    }

    /// <summary>Takes up everything as it lies there now.</summary>
    public void Find()
    {
        MakeRoom();
        for (var i = 0; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Found;
    }

    public void CopyFrom(Pose other)
    {
        other.MakeRoom();
        MakeRoom();
        ways = null;
        other.numbers.CopyTo(numbers, 0);
        other.pictures.CopyTo(pictures, 0);
    }

    /// <summary>Lays a moment of a clip over what it has tracks for.</summary>
    public void Lay(BoundClip bound, float time, float share)
    {
        var tracks = bound.Clip.Numbers;
        for (var i = 0; i < bound.Numbers.Length; i++)
            if (bound.Numbers[i] is >= 0 and var place) Mix(place, tracks[i].Curve.Evaluate(time), share);
        for (var i = 0; i < bound.Pictures.Length; i++)
            if (bound.Pictures[i] is >= 0 and var place && bound.Clip.Pictures[i].At(time) is not "" and var picture) pictures[place] = picture;
    }

    /// <summary>
    /// Whatever begins to turn away from it one way goes on so, though the other way may become shorter: bones that were found anywhere, as after a
    /// fall, can have half a turn before them.
    /// </summary>
    public void KeepWays() => ways = new float[numbers.Length];

    /// <summary>Goes a share of the way back to another pose. The pictures are this one's.</summary>
    public void MixIn(Pose other, float share)
    {
        other.MakeRoom();
        for (var i = 0; i < numbers.Length; i++)
        {
            var way = WayTo(i, other.numbers[i]);
            if (other.ways is { } ways && bindings.Numbers[i].IsAngle) ways[i] = way += 360 * MathF.Round((ways[i] - way) / 360);
            Go(i, way, other.numbers[i], share);
        }
    }

    public void Turn(int place, float degrees) => numbers[place] += degrees;

    /// <summary>Puts everything there.</summary>
    public void Apply()
    {
        for (var i = 0; i < numbers.Length; i++) bindings.Numbers[i].Set(numbers[i]);
        for (var i = 0; i < pictures.Length; i++) bindings.Pictures[i].Set(pictures[i]);
    }

    private void Mix(int place, float to, float share) => Go(place, WayTo(place, to), to, share);

    private float WayTo(int place, float to) => bindings.Numbers[place].IsAngle ? Angles.Delta(numbers[place], to) : to - numbers[place];

    private void Go(int place, float way, float to, float share) => numbers[place] = share >= 1 ? to : numbers[place] + share * way;

    /// <summary>Clips that were bound since may move more than this pose knew of; that is still as the game put it.</summary>
    private void MakeRoom()
    {
        if (numbers.Length < bindings.Numbers.Count)
        {
            var old = numbers.Length;
            Array.Resize(ref numbers, bindings.Numbers.Count);
            for (var i = old; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Neutral;
            if (ways is not null) Array.Resize(ref ways, numbers.Length);
        }
        if (pictures.Length < bindings.Pictures.Count)
        {
            var old = pictures.Length;
            Array.Resize(ref pictures, bindings.Pictures.Count);
            Array.Fill(pictures, "", old, pictures.Length - old);
        }
    }
}
