namespace FumbleStar;

/// <summary>
/// A button that explains something: <c>InfoButtonController.AddTo(Page.Button("info"), "RATING", "What your three can do together.")</c>.
/// </summary>
public sealed class InfoButtonController : Component
{
    public string title = "", text = "";

    public static void AddTo(Button button, string title, string text) =>
        button.Object.AddComponent<InfoButtonController>(info => (info.title, info.text) = (title, text));

    protected override void OnWake() => GetComponent<Button>()!.Clicked.Add(ButtonClicked);

    public void ButtonClicked() => ModalPanel.Ask(title, text).Cancel(text: "OK");
}
