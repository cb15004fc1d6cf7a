namespace FumbleStar;

/// <summary>Two voices that tell what happens. They finish a sentence before they begin another.</summary>
public sealed class CommentaryController : Component
{
    private static CommentaryController? present;

    public static CommentaryController? instance => present.OrNull();

    /// <summary>Points by which a side must win for the great words.</summary>
    private const int BigDifference = 12;

    private AudioSource source = null!;

    protected override void OnWake()
    {
        present = this;
        source = Object.AddComponent<AudioSource>();
    }

    // --- Kicks and throws ---

    public void KickOff() => Say("kickoff");
    public void BigPunt() => Say("bigPunt");
    public void SmallPunt() => Say("smallPunt");
    public void RocketKick() => Say("rocketKick");
    public void ChargingThrow() => Say("chargingThrow");
    public void Throwing() => Say("throwing");
    public void ThrowCaught() => Say("throwCaught");
    public void Interception() => Say("interception");

    // --- Tackles and scores ---

    public void Tackle(Player? player, Player? other) => Say("tackle");
    public void TouchDown(Player? player) => Say("touchdown");
    public void FieldGoal(Player? player) => Say("fieldGoal");

    // --- The end ---

    /// <param name="timeLeft">Seconds of play.</param>
    /// <param name="quarter">The one that has begun, 1 to 4; −1 in the frames between.</param>
    public void GameTime(float timeLeft, int quarter)
    {
        if (quarter == 3) Say("gameTimeThirdQuarter");
        else if (quarter == 4) Say("gameTimeFourthQuarter");
    }

    public void SuddenDeath() => Say("gameTimeSuddenDeath");
    public void Victory(int scoreDifference) => Say(scoreDifference >= BigDifference ? "bigVictory" : "smallVictory");
    public void Defeat(int scoreDifference) => Say(scoreDifference >= BigDifference ? "bigDefeat" : "smallDefeat");
    public void Draw() => Say("draw");

    private void Say(string occasion)
    {
        if (source.IsPlaying) return;
        source.Clip = World.ShowChance.Pick(Resources.Sounds(occasion));
        source.Play();
    }
}
