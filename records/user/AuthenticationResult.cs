namespace FumbleStar;

/// <summary>
/// The server's answer to the question whether the user has an account there. The local server always answers no, and the game logs in with
/// its stored password.
/// </summary>
public sealed class AuthenticationResult
{
    /// <summary>Kind of account with which users log in. The game stores the number of the chosen one.</summary>
    public enum AuthenticationProvider { Device = 0, Email = 1, Apple = 2, Facebook = 3, Google = 4, GameCentre = 5 }

    /// <summary>The server's answer to requests without a valid session.</summary>
    public const string Needed = "Error: please log in";

    public bool ExistingUserFound;
    public int AuthenticationMethod, UserId; // AuthenticationMethod is an AuthenticationProvider
    public string Password = "", DisplayName = ""; // Password is valid for one login
}
