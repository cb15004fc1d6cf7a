namespace FumbleStar;

/// <summary>Tells the other side of a match between friends what has been done here. What it tells is heard by nobody yet.</summary>
public sealed class GameplayMessageController : Component
{
    private static GameplayMessageController? present;

    public static GameplayMessageController? instance => present.OrNull();

    protected override void OnWake() => present = this;

    public void SendGameplayMessage(GameplayMessage message) => DataManager.Instance.GameplayMessageController_SendGameplayMessage(message);
}
