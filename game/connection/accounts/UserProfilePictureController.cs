namespace FumbleStar;

/// <summary>
/// The user's badge: the profile picture from a social network if the user is signed in there, or else the team's emblem.
/// </summary>
public sealed class UserProfilePictureController : Component
{
    public enum ProfilePictureType { Emblem = 0, Avatar = 1 }

    public ProfilePictureType profilePictureType;
    public SceneObject[] emblemObjects = [], avatarObjects = [];
    public Image? avatarImage;

    /// <param name="badge">A drawn part with an "emblem" and an "avatar" in the same place.</param>
    public static void AddTo(DrawnPart badge) => badge.Object.AddComponent<UserProfilePictureController>(controller =>
    {
        (controller.avatarImage = badge.Picture("avatar")).KeepAspect = true;
        (controller.emblemObjects, controller.avatarObjects) = ([badge["emblem"].Object], [badge["avatar"].Object]);
    });

    protected override void OnWake()
    {
        Subscribe(FBLogin.OnFacebookLogin, ShowAvatar);
        Subscribe(FBLogin.OnFacebookLogout, ShowEmblem);
        Redraw();
        ShowAvatar(); // the user may have signed in before this menu was opened
    }

    private void ShowAvatar()
    {
        if (avatarImage is null || FBLogin.instance is not { facebookLoggedIn: true }) return;
        if (CurrentUser.Instance.profileSprite is not { } face) return;
        avatarImage.Sprite = face;
        profilePictureType = ProfilePictureType.Avatar;
        Redraw();
    }

    private void ShowEmblem()
    {
        profilePictureType = ProfilePictureType.Emblem;
        Redraw();
    }

    private void Redraw()
    {
        foreach (var thing in emblemObjects) thing.SetActive(profilePictureType == ProfilePictureType.Emblem);
        foreach (var thing in avatarObjects) thing.SetActive(profilePictureType == ProfilePictureType.Avatar);
    }
}
