namespace Orvane.UserInfo;

/// <summary>Where the device says that it is.</summary>
public static class UserLocation
{
    /// <summary>
    /// The English name of the device's country, by which its flag is found: "NR" for one without a name, "united-states" when the device
    /// does not tell.
    /// </summary>
    public static string GetUserCountry()
    {
        var country = SystemInfo.Region == "" ? "united-states" : CountryFlags.NameOf(SystemInfo.Region) ?? "NR";
        EngineLog.Message($"Detected User Country: {country}");
        return country;
    }
}
