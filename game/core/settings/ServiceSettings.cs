namespace FumbleStar;

/// <summary>
/// Where the game finds its services, and the names and keys by which they know it; in content/settings/services.json.
/// An address that is empty means that there is no such service.
/// </summary>
public sealed class ServiceSettings
{
    private static readonly SettingsFile<ServiceSettings> File = new("services");

    public static ServiceSettings Current => File.Value;

    public string remoteConfigAddress = ""; // answers with a JSON object: "maintenance" and "server_url"
    public string serverAddress = ""; // of the game's server, with a "/" at its end, as long as remote configuration names no other
    public string countryAddress = ""; // answers with the country from which it is asked: {"country":{"code":"US","region":"CA"}}

    public string googleClientId = ""; // by which Google knows the game
    public string storeAddress = ""; // where friends can get it
    public string makersAddress = ""; // gets the players' letters
    public string privacyPolicyAddress = ""; // a page that tells what is done with all that the game may learn of its players

    public Orvane.Networking.NetworkTest[] networkTests = []; // other services to watch: the log tells when one fails

    public string telemetryAddress = ""; // gets what TelemetryRecords.cs lists, of players who allow it
    public Dictionary<string, TelemetryKeys> telemetryKeys = []; // by names of BuildSettings.ServerTarget

    public string attributionAppToken = "";
    public Dictionary<string, string> attributionEventTokens = []; // by names of DataManager.AdjustEventType

    // The local data file is scrambled so that nobody changes it by accident. These are no secrets: whoever has the game has them.
    public string dataFileKey = "fumble";
    public string dataFileSalt = "gridiron"; // 8 characters
    public string dataFileInitialVector = "snap-pass-tackle"; // 16 characters
}

/// <summary>By these the makers' telemetry knows a build of the game.</summary>
public sealed class TelemetryKeys
{
    public string game = "";
    public string secret = ""; // signs what is sent
}
