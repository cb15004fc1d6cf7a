namespace FumbleStar;

/// <summary>
/// What the server knows of somebody before the login. Nobody is known by a device alone: the game then logs in with the password that it has kept.
/// </summary>
public sealed class AuthenticationResult
{
    public bool ExistingUserFound;
    public int AuthenticationMethod, UserId;
    public string Password = "", DisplayName = ""; // the password is good for one login
}
