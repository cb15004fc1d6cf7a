namespace FumbleStar;

/// <summary>
/// The server's answer before a login: whether it knows the user. The local server never knows a user by device alone, so the game logs in
/// with its stored password.
/// </summary>
public sealed class AuthenticationResult
{
    /// <summary>How users log in. The game stores the number of the last choice.</summary>
    public enum AuthenticationProvider { Device = 0, Email = 1, Apple = 2, Facebook = 3, Google = 4, GameCentre = 5 }

    /// <summary>The server's answer to requests without a valid session.</summary>
    public const string Needed = "Error: please log in";

    public bool ExistingUserFound;
    public int AuthenticationMethod, UserId; // AuthenticationMethod is an AuthenticationProvider
    public string Password = "", DisplayName = ""; // the password is good for one login
}
