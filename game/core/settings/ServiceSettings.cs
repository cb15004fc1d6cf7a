namespace FumbleStar;

/// <summary>
/// Addresses of the services that the game uses, and the game's keys for them. Loaded from content/settings/services.json. An empty address
/// means that there is no such service.
/// </summary>
public sealed class ServiceSettings
{
    private static readonly SettingsFile<ServiceSettings> File = new("services");

    public static ServiceSettings Current => File.Value;

    public string remoteConfigAddress = ""; // returns a JSON object with "maintenance" and "server_url"
    public string serverAddress = ""; // base URL of the game server, ending in "/"; remote configuration can replace it
    public string countryAddress = ""; // returns the user's country: {"country":{"code":"US","region":"CA"}}

    public string googleClientId = ""; // the game's ID at Google
    public string storeAddress = ""; // store page of the game
    public string makersAddress = ""; // e-mail address for users' feedback
    public string privacyPolicyAddress = ""; // web page with the privacy policy

    public Orvane.Networking.NetworkTest[] networkTests = []; // other services to check; failures are logged

    public string telemetryAddress = ""; // receives the events in TelemetryRecords.cs, from users who have agreed
    public Dictionary<string, TelemetryKeys> telemetryKeys = []; // keys by the name of a BuildSettings.ServerTarget

    public string attributionAppToken = "";
    public Dictionary<string, string> attributionEventTokens = []; // tokens of the attribution service by the name of an AdjustEventType

    // The local data file is scrambled against accidental changes. These keys are no secrets: every copy of the game contains them.
    public string dataFileKey = "fumble";
    public string dataFileSalt = "gridiron"; // any 8 characters
    public string dataFileInitialVector = "snap-pass-tackle"; // any 16 characters
}

/// <summary>Keys of one build of the game at the telemetry service.</summary>
public sealed class TelemetryKeys
{
    public string game = "";
    public string secret = ""; // key with which events are signed
}
