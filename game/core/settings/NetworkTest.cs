namespace Orvane.Networking;

/// <summary>An address that is asked again and again whether it answers as it should.</summary>
public sealed class NetworkTest
{
    public string CheckURL = "", ExpectedResponse = "";
    public int transactionTimeout = 15; // seconds
    public int CheckTimerSeconds = 10; // between the starts of two checks
    public int FailedTimerSeconds = 4; // the same after one that has failed, to learn soon when it is back
    public int FailTolerance; // so many failures in a row are not worth a line in the log
}
