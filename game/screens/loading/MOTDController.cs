namespace FumbleStar;

/// <summary>
/// Shows the message of the day on loading screens, and until the kick-off of a match. Without one, shows another tip for each match.
/// </summary>
public sealed class MOTDController : Component
{
    public const string Drawing = "loading/tip";

    private const string TipKey = "LoadingTip"; // preference with the number of the present tip

    public Label HeaderText = null!, DataText = null!;
    public MOTD? Message;

    public static MOTDController AddTo(DrawnPart tip) =>
        tip.Object.AddComponent<MOTDController>(controller =>
            (controller.HeaderText, controller.DataText) = (tip.Text("title"), tip.Text("text")));

    /// <summary>
    /// Makes the next loading screen show another tip. Called once for each match, as all loading screens of a match show the same tip.
    /// </summary>
    public static void ChangeTip()
    {
        var preferences = LocalStore.Preferences;
        preferences.SetInt(TipKey, (preferences.GetInt(TipKey) + 1) % Math.Max(1, ItemCollection.Instance.MOTDs.Length));
    }

    /// <summary>Chooses the message, and hides the panel if there is none.</summary>
    public void Choose()
    {
        var today = DataManager.Instance.CurrentDataProvider?.playerDictionary.GetValueOrDefault(DataProvider.MessageOfTheDay);
        var messages = today is null ? ItemCollection.Instance.MOTDs : [new MOTD { Header = "TODAY", Data = today }];
        Message = messages.Length > 0 ? messages[LocalStore.Preferences.GetInt(TipKey) % messages.Length] : null;
        Object.SetActive(Message is not null);
        DrawMOTD();
    }

    public void DrawMOTD()
    {
        if (Message is not null) (HeaderText.Text, DataText.Text) = (Message.Header, Message.Data);
    }
}
