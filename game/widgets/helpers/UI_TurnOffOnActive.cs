namespace FumbleStar;

/// <summary>Switches things off, or on, whenever it comes into sight itself: what a screen shows only later in its story.</summary>
public sealed class UI_TurnOffOnActive : Component
{
    public List<SceneObject> gameObjects = [];
    public bool DoItOnNextFrame; // at the end of the frame, when all others have woken
    public bool CollectChildren; // what lies in it joins the list
    public bool ShowInstead;

    protected override void OnWake()
    {
        if (!CollectChildren) return;
        foreach (var child in Transform.Children) gameObjects.Add(child.Object);
    }

    protected override void OnEnable() => DoAction();

    public void DoAction()
    {
        if (DoItOnNextFrame) StartRoutine(Wait.EndOfFrame.Then(Switch));
        else Switch();
    }

    private void Switch()
    {
        foreach (var thing in gameObjects) thing.OrNull()?.SetActive(ShowInstead);
    }

    public void ShowEverything()
    {
        ShowInstead = true;
        DoAction();
    }

    public void HideEverything()
    {
        ShowInstead = false;
        DoAction();
    }
}
