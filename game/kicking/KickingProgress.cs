using System.Text.Json;

namespace FumbleStar;

/// <summary>
/// State of the user's paid kicking game, saved after each tap, kick and hit. If the user leaves the game, closes the window, or the game
/// crashes, the next start continues the same kicking game. So leaving brings no new balls, and the pay is never lost.
/// </summary>
internal sealed class KickingProgress
{
    public int GameId, BallsLeft, Points;
    public float? Angle;       // angle in degrees that the user has chosen for the next ball; null if there is none
    public int[] Targets = []; // result of MiniGameController.GetTargetState

    private static string Key => $"KickingProgress{CurrentUser.Instance.user?.Id}";

    /// <summary>
    /// True if the user can start or continue a paid game. False as soon as the result is sent, even if the server hasn't confirmed it yet.
    /// </summary>
    public static bool PaidGameWaits => CurrentUser.Instance.user is { Stats.MiniGameWaits: true } user
        && !ItemCollection.Instance.MiniGames.Any(game =>
            game.Type == MiniGame.MiniGameType.Bonus && UnconfirmedMatchEnds.HasKickingGame(user.Id, game.Id));

    /// <summary>The present user's interrupted game; null if there is none, or if the saved text is damaged.</summary>
    public static KickingProgress? Saved
    {
        get
        {
            if (!LocalStore.Preferences.Has(Key)) return null;
            try { return JsonRecords.Read<KickingProgress>(LocalStore.Preferences.GetString(Key)); }
            catch (JsonException) { return null; }
        }
    }

    public void Save()
    {
        LocalStore.Preferences.SetString(Key, JsonRecords.Write(this));
        LocalStore.Preferences.FlushInBackground();
    }

    public static void Delete() => LocalStore.Preferences.Delete(Key);
}
