using Engine;
using FumbleStar;
using Orvane.Settings;

namespace Tests;

/// <summary>The question for a rating after a won fifth game.</summary>
public sealed class RatingTests : GameWithServerFixture
{
    public RatingTests()
    {
        RatingPromptCounter.Close(forGood: false);
        Open();
    }

    public override void Dispose()
    {
        PlatformServices.OpenPage = null;
        RatingPromptCounter.Close(forGood: false);
        base.Dispose();
    }

    private void Open()
    {
        World.Scenes.Load(MenuSample.Name);
        Frames(2.5);
    }

    private RatingPopup? Question => World.FindComponent<RatingPopup>();

    private void Press(string button)
    {
        World.FindComponents<Button>().Last(found => found.Object.Name == button).Clicked.Invoke();
        Frames(0.6);
    }

    private static void Play(params bool[] won)
    {
        foreach (var game in won) GameSettings.Instance.SetBool(FS2Settings.RATING_DUE, RatingPromptCounter.Count(game));
    }

    [Theory]
    [InlineData("rate", false)]
    [InlineData("close", false)]
    [InlineData("not-now", true)]
    public void The_rating_question_comes_after_a_win_and_again_only_after_not_now(string answer, bool again)
    {
        Play(true, true, true, true, false);
        Open();
        Assert.Null(Question);
        Play(true);
        Open();
        Assert.NotNull(Question);
        Press("star-2");
        Press(answer);
        Assert.Null(Question);
        Play(true);
        Open();
        Assert.Null(Question);
        Play(true, true, true, true);
        Open();
        Assert.Equal(again, Question is not null);
    }

    [Fact]
    public void Rating_and_feedback_reach_the_mail_program_or_a_popup_says_that_there_is_none()
    {
        List<string> letters = [];
        var works = false;
        PlatformServices.OpenPage = page =>
        {
            letters.Add(Uri.UnescapeDataString(page.AbsoluteUri));
            return works;
        };
        Play(true, true, true, true, true);
        Open();
        Press("star-4");
        Press("rate");
        Until(() => World.FindComponent<FeedbackView>() is not null, atMost: 1);
        var page = World.FindComponent<FeedbackView>()!;
        page.GetComponentInChildren<InputField>()!.Text = "Let the coach play, too.";
        Press("kind-3");
        Press("send");
        Assert.Contains("4 of 5 stars", Assert.Single(letters));
        Assert.Contains("broken", letters[0]);
        Assert.Contains("Let the coach play, too.", letters[0]);
        Assert.NotNull(World.FindComponent<ModalPanel>());
        Press("cancel");
        works = true;
        Press("send");
        Frames(2);
        Press("yes");
        Assert.Null(World.FindComponent<FeedbackView>());
    }
}
