namespace FumbleStar;

/// <summary>What a character is doing. Behaviour trees and tables count on the numbers.</summary>
public enum PlayerState
{
    Init = 0,
    Idling = 1,
    Running = 2,
    Jumping = 3,
    Hop = 4,
    Skid = 5,
    ChargingThrow = 6,
    Throwing = 7,
    QuickThrow = 8,
    ChargingKick = 9,
    Kicking = 10,
    Tackling = 11,
    Ragdoll = 12,
    StandingUp = 13,
    Celebrating = 14,
    Winning = 15,
    Losing = 16,
    ChangingDirection = 17,
    Flipping = 18,
    Grappling = 19,
    PreKickoff = 20,
    BeingPushed = 21,
    Barging = 22,
    GrappleTackling = 23,
    GrapplePushing = 24,
}

/// <summary>Where somebody faces, runs or scores. Team 1 attacks to the right.</summary>
public enum Direction { Left = 0, Right = 1 }

public enum ButtonState { Up = 0, Down = 1 }

public static class DirectionExtensions
{
    public static Direction Opposite(this Direction direction) => direction == Direction.Right ? Direction.Left : Direction.Right;

    /// <summary>1 to the right, −1 to the left.</summary>
    public static float Sign(this Direction direction) => direction == Direction.Right ? 1 : -1;
}
