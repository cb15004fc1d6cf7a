namespace FumbleStar;

/// <summary>What a character is doing. Behaviour trees and settings refer to these states by name.</summary>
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

public enum ButtonState { Up = 0, Down = 1 }
