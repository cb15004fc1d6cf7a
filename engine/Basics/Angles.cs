using System.Numerics;

namespace Engine;

/// <summary>Rotations and angles, in degrees.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    /// <summary>Converts angles about the three axes to a rotation. They are applied in the order z, x, y.</summary>
    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>A rotation about the z axis. Positive angles turn counter-clockwise on the screen.</summary>
    public static Quaternion AroundZ(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * ToRadians);

    /// <summary>Returns the rotation whose forward axis points along a direction, without roll. A zero vector gives no rotation.</summary>
    public static Quaternion LookRotation(Vector3 direction)
    {
        if (direction == default) return Quaternion.Identity;
        var flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        return Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), MathF.Atan2(-direction.Y, flat), 0);
    }

    /// <summary>
    /// Returns the rotation whose forward axis points along a direction, with its up axis as near to <paramref name="up"/> as possible.
    /// </summary>
    public static Quaternion LookRotation(Vector3 direction, Vector3 up)
    {
        var side = Vector3.Cross(up, direction);
        if (side == default) return LookRotation(direction);
        var (forward, right) = (Vector3.Normalize(direction), Vector3.Normalize(side));
        var head = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, head.X, head.Y, head.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }

    public static Vector3 ToEuler(Quaternion q)
    {
        var sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        var x = MathF.Asin(sinX);
        float y, z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            // Gimbal lock: looking straight up or down, y and z rotate about the same axis, so y gets the whole angle.
            y = MathF.Atan2(-2 * (q.X * q.Z - q.W * q.Y), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
            z = 0;
        }
        else
        {
            y = MathF.Atan2(2 * (q.X * q.Z + q.W * q.Y), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(Wrap(x * ToDegrees), Wrap(y * ToDegrees), Wrap(z * ToDegrees));
    }

    /// <summary>Returns the same angle in the range from 0 to 360, not including 360.</summary>
    public static float Wrap(float degrees)
    {
        degrees %= 360;
        if (degrees < 0) degrees += 360;
        return degrees >= 360 ? 0 : degrees;
    }

    /// <summary>The difference between two angles the shorter way round, −180 to 180.</summary>
    public static float Delta(float from, float to)
    {
        var difference = Wrap(to - from);
        return difference > 180 ? difference - 360 : difference;
    }

    /// <summary>Turns the shorter way round towards another angle, by <paramref name="farthest"/> degrees at most.</summary>
    public static float Towards(float from, float to, float farthest)
    {
        var difference = Delta(from, to);
        return MathF.Abs(difference) <= farthest ? to : from + MathF.CopySign(farthest, difference);
    }
}
