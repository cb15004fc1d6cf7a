namespace FumbleStar;

/// <summary>
/// The server's answer to whether it knows an account for the user's Facebook, Apple or Google login. The local server never does, so the
/// game logs in with the password stored on this device.
/// </summary>
public sealed class AuthenticationResult
{
    /// <summary>Kind of account with which users log in. The game stores the number of the chosen one.</summary>
    public enum AuthenticationProvider { Device = 0, Email = 1, Apple = 2, Facebook = 3, Google = 4, GameCentre = 5 }

    /// <summary>The server's answer to requests without a valid session.</summary>
    public const string Needed = "Error: please log in";

    public bool ExistingUserFound;
    public int AuthenticationMethod, UserId; // AuthenticationMethod is an AuthenticationProvider
    public string Password = "", DisplayName = ""; // Password is sent with the login that follows
}
