namespace Orvane.Networking;

/// <summary>A web address that is checked regularly for the expected response.</summary>
public sealed class NetworkTest
{
    public string CheckURL = "", ExpectedResponse = "";
    public int transactionTimeout = 15; // seconds until a check without an answer has failed
    public int CheckTimerSeconds = 10; // seconds between the starts of two checks
    public int FailedTimerSeconds = 4; // seconds from a failed check to the next one, shorter to notice soon when the service is back
    public int FailTolerance; // number of consecutive failures before one is logged
}
