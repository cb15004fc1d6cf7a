using Orvane.Monetization;

namespace FumbleStar;

/// <summary>A button for which a cartoon is played: <c>FreeCoinsButtonController.Watch(button, AdType.FreeCash)</c>. It is grey while there is none.</summary>
public sealed class FreeCoinsButtonController : Component
{
    private const float LookAgain = 1; // seconds after it was pressed

    public readonly Listeners onFreeCoinsButtonClicked = new();

    private Button button = null!;

    public static void Watch(Button button, AdType kind) => button.Object.AddComponent<FreeCoinsButtonController>(controller =>
    {
        controller.button = button;
        button.Clicked.Add(controller.ButtonClicked);
        controller.onFreeCoinsButtonClicked.Add(() => AdManager.Instance.RequestRewardAd((int)kind));
    });

    protected override void OnEnable()
    {
        AdManager.Instance.OnRewardAdReady.Add(CheckAvailability);
        CheckAvailability();
    }

    protected override void OnDisable()
    {
        if (!World.Ending) AdManager.Instance.OnRewardAdReady.Remove(CheckAvailability);
    }

    private void CheckAvailability() => button.Interactable = AdManager.Instance.RewardAdAvailable;

    private void ButtonClicked()
    {
        if (!AdManager.Instance.RewardAdAvailable) return;
        button.Interactable = false;
        onFreeCoinsButtonClicked.Invoke();
        StartRoutine(CheckLater());
    }

    private IEnumerator<Wait> CheckLater()
    {
        yield return Wait.Seconds(LookAgain);
        CheckAvailability();
    }
}
