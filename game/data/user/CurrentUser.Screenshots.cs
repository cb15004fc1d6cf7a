using System.Globalization;

namespace FumbleStar;

/// <summary>Screenshots that the user shares with friends.</summary>
public sealed partial class CurrentUser
{
    private const float CheckInterval = 0.2f;
    private const float MaxWait = 5;

    public bool deleteScreenshotsOnDestroy = true;
    public List<string> createdScreenshots = [];

    public void ShareScreenshot() => StartRoutine(CaptureAndShare());

    private IEnumerator<Wait> CaptureAndShare()
    {
        var time = Clock.Now.LocalDateTime.ToString("yyyy-MM-dd_HH.mm.ss", CultureInfo.InvariantCulture);
        var picture = new FileInfo(Path.Combine(LocalStore.Folder, $"{time}.png"));
        World.ScreenshotRequests.Enqueue(picture.FullName);
        var latest = Clock.RealTime + MaxWait; // end of the wait, in real time, as game time is paused while the results are shown
        while (!IsFinished(picture))
        {
            if (Clock.RealTime > latest)
            {
                EngineLog.Warning($"The screenshot {picture.FullName} was not saved, so it can't be shared.");
                yield break;
            }
            yield return Wait.RealSeconds(CheckInterval);
        }
        createdScreenshots.Add(picture.FullName);
        PlatformServices.ShareSheet?.Share("Check out my game result on Fumblestar 2!", picture.FullName);
    }

    private static bool IsFinished(FileInfo picture)
    {
        picture.Refresh();
        return picture.Exists && !picture.IsFileLocked();
    }

    private void DeleteScreenshots()
    {
        if (!deleteScreenshotsOnDestroy) return;
        foreach (var picture in createdScreenshots) File.Delete(picture);
    }
}
