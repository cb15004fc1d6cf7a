namespace Engine;

/// <summary>Values for all properties that an animator changes.</summary>
internal sealed class Pose(Bindings bindings)
{
    private float[] numbers = [];
    private string[] pictures = [];
    private float[]? keptTurns; // how far each angle turned in the last blend; null unless KeepTurnDirections was called

    /// <summary>Resets bones to their rest pose, and other properties to the values that the game has set.</summary>
    public void Clear()
    {
        GrowArrays();
        for (var i = 0; i < numbers.Length; i++) numbers[i] = bindings.Numbers[i].Neutral;
        Array.Fill(pictures, "");
    }

    /// <summary>Reads the current values from the scene.</summary>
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

    /// <summary>Blends the values of a clip at a given time into the pose. Properties without a track stay unchanged.</summary>
    public void BlendClip(BoundClip bound, float time, float share)
    {
        var tracks = bound.Clip.Numbers;
        for (var i = 0; i < bound.Numbers.Length; i++)
            if (bound.Numbers[i] is >= 0 and var place) BlendNumber(place, tracks[i].Curve.Evaluate(time), share);
        for (var i = 0; i < bound.Pictures.Length; i++)
            if (bound.Pictures[i] is >= 0 and var place && bound.Clip.Pictures[i].At(time) is not "" and var picture)
                pictures[place] = picture;
    }

    /// <summary>
    /// Makes blends towards this pose keep the direction in which each angle turns, even if the other direction becomes shorter. Otherwise,
    /// bones that turn by nearly 180° after a fall would swing to and fro.
    /// </summary>
    public void KeepTurnDirections() => keptTurns = new float[numbers.Length];

    /// <summary>
    /// Blends all animated numbers, such as angles, towards another pose by a share from 0 to 1. The sprites stay unchanged.
    /// </summary>
    public void BlendTowards(Pose other, float share)
    {
        other.GrowArrays();
        for (var i = 0; i < numbers.Length; i++)
        {
            var difference = DifferenceTo(i, other.numbers[i]);
            if (other.keptTurns is { } turns && bindings.Numbers[i].IsAngle)
                turns[i] = difference += 360 * MathF.Round((turns[i] - difference) / 360);
            MoveTowards(i, difference, other.numbers[i], share);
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

    private float DifferenceTo(int place, float to) =>
        bindings.Numbers[place].IsAngle ? Angles.Delta(numbers[place], to) : to - numbers[place];

    private void MoveTowards(int place, float difference, float to, float share) =>
        numbers[place] = share >= 1 ? to : numbers[place] + share * difference;

    /// <summary>
    /// Makes room for the properties of clips that were played for the first time. Numbers start with their neutral value.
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
