namespace FumbleStar;

/// <summary>A message that users send each other during a match between friends.</summary>
public sealed class GameplayMessage
{
    public enum MessageType
    {
        EmoteHello = 1,
        EmoteHappy = 2,
        EmoteAngry = 3,
        EmoteLaugh = 4,

        // Special1 to Special3 activate the special ability in the slot of that number.
        Special1 = 101,
        Special2 = 102,
        Special3 = 103,

        SpecialBadCall = 105,
        SpecialRocketPass = 110,
        SpecialJuggernaut = 111,
        SpecialTrailBlazer = 112,
        SpecialSpotKick = 113,
        SpecialSuperSlide = 114,
        SpecialRogueCheerleader = 116,
        SpecialManUp = 117,
        SpecialTeamSpeed = 118,
        SpecialBallBomb = 119,

        PlaySwitch1 = 200,
        PlaySwitch2 = 201,
        PlaySwitch3 = 202,
    }

    public int Id;
    public MessageType Type;
    public string Data = "";
}
