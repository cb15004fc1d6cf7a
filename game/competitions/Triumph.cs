using Orvane.Audio;

namespace FumbleStar;

/// <summary>What a whole cup or championship was played for: the winner leaps into the light, his trophy above his head, and cheers as long as somebody looks.</summary>
public sealed class Triumph : InterfaceComponent
{
    private const float LeapTime = 0.6f, CheerTime = 2.5f; // seconds
    private const int FirstCheers = 2; // before something else may lie over him
    private const float LeapHeight = 160, WinnerSize = 540; // pixels
    private const float TrophyShare = 0.55f, TrophyHeight = 0.74f; // of his own height
    private const float Boots = -280, TitleSize = 120, TitleHeight = -235; // from the middle

    private static readonly Color glory = Color.Html("#7a44b8");

    private Drawn page = null!;
    private RectTransform winner = null!;

    /// <summary>He has only just won.</summary>
    public bool IsNew { get; private set; } = true;

    /// <param name="page">With a figure "user", and a button "play" before him.</param>
    /// <param name="behind">What the light covers, and nobody shall look for any more.</param>
    public static Triumph Of(Drawn page, Sprite? trophy, params string[] behind)
    {
        var triumph = page.Object.AddComponent<Triumph>(triumph => (triumph.page, triumph.winner) = (page, (RectTransform)page.Figure("user").Transform.Parent!));
        triumph.Leap(trophy, behind);
        triumph.Announce();
        triumph.StartRoutine(triumph.Cheer());
        return triumph;
    }

    private void Leap(Sprite? trophy, string[] behind)
    {
        var (whole, height) = ((RectTransform)winner.Parent!, winner.Object.GetComponent<DrawnPerson>()!.Height);
        var held = Widgets.Icon(winner, "icon-trophy", TrophyShare * height).Pinned(Anchors.Bottom, 0, TrophyHeight * height);
        if (trophy is not null) held.Sprite = trophy;
        held.Object.MovesLike("stamp").SetTrigger("Show");

        var light = MenuGround.Rays(whole, glory);
        light.Transform.SiblingIndex = winner.SiblingIndex;
        var brightness = light.Object.GetOrAddComponent<CanvasGroup>();

        var (from, size) = (winner.AnchoredPosition, winner.LocalScale.X);
        var way = whole.Rect.Center + new Vector2(0, Boots) - new Vector2(winner.LocalPosition.X, winner.LocalPosition.Y);
        World.Tweens.Value(winner.Object, 0, 1, LeapTime, part =>
        {
            brightness.Alpha = part;
            winner.AnchoredPosition = from + way * part + new Vector2(0, 4 * LeapHeight * part * (1 - part));
            winner.LocalScale = new Vector3(float.Lerp(size, WinnerSize / height, part));
        }).OnRealTime().Then(() => page.Show(behind, false));
        page.Button("play").OnUp = null;
    }

    private void Announce()
    {
        var front = page["play"].Box.Parent!; // before him
        ConfettiRain.Create(front);
        GreatLetters.Create(front, "CHAMPIONS!", TitleSize).Pinned(Anchors.Center, 0, TitleHeight).Object.MovesLike("stamp").SetTrigger("Show");
        AudioManager.instance?.PlayMusicInstance(Resources.Sound("StingerVictory"), 0);
    }

    private IEnumerator<Wait> Cheer()
    {
        for (var cheers = 1; ; cheers++)
        {
            page.Figure("user").Animator.SetTrigger("Cheer");
            yield return Wait.RealSeconds(CheerTime);
            IsNew = cheers < FirstCheers;
        }
    }
}
