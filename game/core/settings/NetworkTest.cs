namespace Orvane.Networking;

/// <summary>A web address that is checked regularly for the expected response.</summary>
public sealed class NetworkTest
{
    public string CheckURL = "", ExpectedResponse = "";
    public int transactionTimeout = 15; // seconds without an answer after which a check has failed
    public int CheckTimerSeconds = 10; // seconds between the starts of two checks
    public int FailedTimerSeconds = 4; // seconds from a failed check to the next one; few, to notice soon that the service is back
    public int FailTolerance; // number of consecutive failures before one is logged
}
