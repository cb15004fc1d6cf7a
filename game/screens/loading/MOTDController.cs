namespace FumbleStar;

/// <summary>Shows the message of the day on loading screens. Without one, shows another tip after each match.</summary>
public sealed class MOTDController : Component
{
    public const string Drawing = "loading/tip";

    public Label HeaderText = null!, DataText = null!;
    public MOTD? Message;

    public static MOTDController AddTo(DrawnPart tip) =>
        tip.Object.AddComponent<MOTDController>(controller =>
            (controller.HeaderText, controller.DataText) = (tip.Text("title"), tip.Text("text")));

    /// <summary>Chooses the message, and hides the panel if there is none.</summary>
    public void Choose()
    {
        var today = DataManager.Instance.CurrentDataProvider?.playerDictionary.GetValueOrDefault(DataProvider.MessageOfTheDay);
        var messages = today is null ? ItemCollection.Instance.MOTDs : [new MOTD { Header = "TODAY", Data = today }];
        var played = CurrentUser.Instance.user?.Stats is { } stats ? stats.LeagueGames + stats.KOGames + stats.TournamentGames : 0;
        Message = messages.Length > 0 ? messages[played % messages.Length] : null;
        Object.SetActive(Message is not null);
        DrawMOTD();
    }

    public void DrawMOTD()
    {
        if (Message is not null) (HeaderText.Text, DataText.Text) = (Message.Header, Message.Data);
    }
}
