namespace Orvane.UserInfo;

/// <summary>The country that the device reports.</summary>
public static class UserLocation
{
    /// <summary>
    /// Returns the English name of the device's country. "NR" stands for an unknown country, "united-states" for a device that reports
    /// none.
    /// </summary>
    public static string GetUserCountry()
    {
        var country = SystemInfo.Region == "" ? "united-states" : CountryFlags.NameOf(SystemInfo.Region) ?? "NR";
        EngineLog.Message($"Detected User Country: {country}");
        return country;
    }
}
