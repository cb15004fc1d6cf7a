namespace FumbleStar;

/// <summary>
/// What the server knows of somebody before the login. Nobody is known by a device alone: the game then logs in with the password that it has kept.
/// </summary>
public sealed class AuthenticationResult
{
    /// <summary>How somebody proves who they are. The game keeps the number of the last choice.</summary>
    public enum AuthenticationProvider { Device = 0, Email = 1, Apple = 2, Facebook = 3, Google = 4, GameCentre = 5 }

    /// <summary>What the server says to whoever it doesn't know, or no longer.</summary>
    public const string Needed = "Error: please log in";

    public bool ExistingUserFound;
    public int AuthenticationMethod, UserId; // the first an AuthenticationProvider
    public string Password = "", DisplayName = ""; // the password is good for one login
}
