using System.Text.Json;

namespace Orvane.UserInfo;

/// <summary>Where the device says that it is.</summary>
public static class UserLocation
{
    /// <summary>The English name of the device's country: "NR" for one without a name, "united-states" when the device does not tell.</summary>
    public static string GetUserCountry()
    {
        var country = SystemInfo.Region == "" ? "united-states" : NameOf(SystemInfo.Region) ?? "NR";
        EngineLog.Message($"Detected User Country: {country}");
        return country;
    }

    /// <summary>The name under which the country's flag is found.</summary>
    private static string? NameOf(string region)
    {
        using var flags = JsonDocument.Parse(Resources.Text("art/flags/flags")!);
        foreach (var flag in flags.RootElement.GetProperty("flags").EnumerateArray())
            if (flag.TryGetProperty("codes", out var codes) && codes[0].ValueEquals(region)) return flag.GetProperty("name").GetString();
        return null;
    }
}
