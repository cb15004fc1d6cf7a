namespace FumbleStar;

/// <summary>
/// How a stadium at one hour is put together from its pictures, as the pipeline has written it down. Lengths are those of
/// the drawing: <see cref="StadiumDrawing.WorldUnit"/> make a unit of the field, x counts from its middle, y down from the sky.
/// </summary>
public sealed class StagePlan
{
    /// <summary>Colours of the air: the light that falls on everything, the haze between here and there, and the top of the sky.</summary>
    public string Light = "", Haze = "", Sky = "";

    /// <summary>The colour of the ground.</summary>
    public string Turf = "";

    /// <summary>What stands behind and before the players, from back to front.</summary>
    public StagePlane[] Planes = [];

    /// <summary>What lies on the ground, drawn as if seen from above.</summary>
    public StageThing[] Ground = [];

    /// <summary>What hangs in the air before everything.</summary>
    public StageThing[] Weather = [];
}

/// <summary>Things at one distance.</summary>
public sealed class StagePlane
{
    public string Name = "";

    /// <summary>The share of the camera's way that it goes: 1 on the field, less behind it, more before it.</summary>
    public float Share;

    public StageThing[] Things = [];
}

/// <summary>One of three: pictures that stand still, places for people, or something that moves and what it carries.</summary>
public sealed class StageThing
{
    public string[] Pictures = [];

    /// <summary>The pictures are white and take the colour of the team on their side of the field.</summary>
    public bool Dyed;

    public SeatRow? Seats;

    /// <summary>How it moves; see <see cref="StageMotion"/>.</summary>
    public string Move = "";
    public float[] Numbers = [];

    /// <summary>Where it stands in what carries it, turned by degrees and stretched.</summary>
    public float X, Y, Turn, Width = 1, Height = 1;
    public StageThing[] Things = [];
}

/// <summary>Places for people beside each other.</summary>
public sealed class SeatRow
{
    public float X, Y; // of the first one's feet
    public int Count;
    public float Step;
    public float Size; // 1 is as large as people are drawn
    public float Haze; // how much of them the air takes
}
