namespace FumbleStar;

/// <summary>Deactivates other objects, or activates them, whenever this component is enabled.</summary>
public sealed class UI_TurnOffOnActive : Component
{
    public List<SceneObject> gameObjects = [];
    public bool DoItOnNextFrame; // switches the objects only at the end of the frame, when all components have been set up
    public bool CollectChildren; // adds all children to gameObjects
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
