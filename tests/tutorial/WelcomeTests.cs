using Engine;
using FumbleStar;
using Orvane.UI;

namespace Tests;

/// <summary>How a new team gets its name, emblem and flag.</summary>
public sealed class WelcomeTests : AtOfficeFixture
{
    private static User User => CurrentUser.Instance.user!;

    private void Until(Func<bool> holds, double atMost = 10)
    {
        for (var passed = 0.0; passed < atMost && !holds(); passed += 0.1) Frames(0.1);
        Assert.True(holds());
    }

    private void Press(string button) => World.FindComponents<Button>().Find(found => found.Object.Name == button && found.IsUsable)!.Clicked.Invoke();

    [Fact]
    public void What_is_chosen_counts_and_whoever_chooses_nothing_gets_on_at_once()
    {
        World.Scenes.Load(GameScenes.Menu);
        Until(() => CurrentUser.Instance.user is not null && CurrentUser.Instance.ActiveTeam is not null);
        var (went, emblem) = (0, CurrentUser.Instance.ActiveTeam!.userTeam!.Emblem);
        NewUserPanelController.Show(() => went++);
        Frames(0.3);
        Press("random-name");
        Press("emblem-7");
        Press("flag-3");
        var (first, second) = (World.FindComponent<NameFields>()!.First, World.FindComponent<NameFields>()!.Second);
        Press("accept");
        Until(() => went == 1);
        Until(() => (User.FirstName, User.SecondName) == (first, second) && User.Flag != "" && CurrentUser.Instance.ActiveTeam!.userTeam!.Emblem != emblem);

        World.FindComponent<NewUserPanelController>()!.Transform.Parent!.Object.Destroy();
        NewUserPanelController.Show(() => went++);
        Frames(0.3);
        Press("accept");
        Frames(0.2);
        Assert.Equal(2, went);
        Assert.Empty(Log.Errors);
    }
}
