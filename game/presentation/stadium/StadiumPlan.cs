namespace FumbleStar;

/// <summary>
/// Layout of a stadium at one time of day, written by the pipeline. Lengths are in units of the drawing,
/// <see cref="StadiumDrawing.UnitsPerWorldUnit"/> of them per world unit. X counts from midfield, Y down from the sky.
/// </summary>
public sealed class StadiumPlan
{
    /// <summary>Colours of the light on everything, the haze in the distance, and the top of the sky.</summary>
    public string Light = "", Haze = "", Sky = "";

    /// <summary>The colour of the ground.</summary>
    public string Turf = "";

    /// <summary>Picture planes from back to front. Some are behind the players, others in front of them.</summary>
    public StadiumPlane[] Planes = [];

    /// <summary>Pictures on the ground, drawn as if seen from above.</summary>
    public StadiumObject[] Ground = [];

    /// <summary>Sprites that drift through the air in front of everything.</summary>
    public StadiumObject[] Weather = [];
}

/// <summary>Picture plane: objects at the same distance from the camera.</summary>
public sealed class StadiumPlane
{
    public string Name = "";

    /// <summary>Parallax factor: 1 on the field, less behind it, more in front of it.</summary>
    public float Share;

    /// <summary>
    /// Upper and lower Y of a band that motionless pictures cover completely, over the whole width of the plane. Nothing behind this band
    /// is visible. Empty if there is no such band.
    /// </summary>
    public float[] OpaqueRows = [];

    public StadiumObject[] Things = [];
}

/// <summary>Part of a stadium: still pictures, a row of seats, or a moving object with its children.</summary>
public sealed class StadiumObject
{
    public string[] Pictures = [];

    /// <summary>True if the pictures are drawn in white and get the colour of the team on their side of the field.</summary>
    public bool Dyed;

    public SeatRow? Seats;

    /// <summary>Name of the object's motion, see <see cref="StadiumMotion"/>; empty if the object doesn't move.</summary>
    public string Move = "";
    public float[] Numbers = [];

    /// <summary>Position of the object in its parent, rotation in degrees, and scale.</summary>
    public float X, Y, Turn, Width = 1, Height = 1;
    public StadiumObject[] Things = [];
}

public sealed class SeatRow
{
    public float X, Y; // position of the first fan's feet
    public int Count;
    public float Step;
    public float Size; // scale of the fans; 1 is the size of their drawings
    public float Haze; // how much haze is in front of the fans, 0 to 1
}
