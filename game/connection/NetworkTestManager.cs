namespace Orvane.Networking;

/// <summary>Result of the latest check of a service.</summary>
public sealed class NetworkTestResult
{
    public string CheckURL = "", Response = "";
    public double ResponseTime; // milliseconds until the service answered
    public bool Pass;
}

/// <summary>Checks regularly whether web services answer as expected: those in the settings, and any that callers add.</summary>
public sealed class NetworkTestManager : Singleton<NetworkTestManager>
{
    public readonly Listeners<NetworkTest> OnNetworkTestSucceeded = new(), OnNetworkTestFailed = new();

    public readonly List<NetworkTest> networkTests = [.. ServiceSettings.Current.networkTests];

    /// <summary>Latest results of <see cref="networkTests"/>, at the same indices.</summary>
    public readonly List<NetworkTestResult> networkTestResults = [];

    private readonly Dictionary<NetworkTest, Routine> running = [];

    public void CreateTest(string url, string response, int timeout, int successRepeatTime, int failureRepeatTime, int failTolerance) =>
        networkTests.Add(new NetworkTest
        {
            CheckURL = url, ExpectedResponse = response, transactionTimeout = timeout,
            CheckTimerSeconds = successRepeatTime, FailedTimerSeconds = failureRepeatTime, FailTolerance = failTolerance,
        });

    public void StartAllTests()
    {
        for (var i = 0; i < networkTests.Count; i++)
        {
            if (networkTestResults.Count <= i) networkTestResults.Add(new NetworkTestResult());
            RunTest(networkTests[i], i);
        }
    }

    public void StopAllTests()
    {
        foreach (var test in running.Values) test.Stop();
        running.Clear();
    }

    public void RunTest(NetworkTest testData, int testResultIndex)
    {
        if (running.TryGetValue(testData, out var before)) before.Stop();
        running[testData] = StartRoutine(RepeatCheck(testData, testResultIndex));
    }

    private IEnumerator<Wait> RepeatCheck(NetworkTest test, int place)
    {
        var failures = 0; // failed checks in a row
        while (true)
        {
            var result = new NetworkTestResult { CheckURL = test.CheckURL };
            StartRoutine(Check(test, result, Count));
            yield return Wait.RealSeconds(failures == 0 ? test.CheckTimerSeconds : test.FailedTimerSeconds);
            networkTestResults[place] = result;
        }

        void Count(bool passed)
        {
            failures = passed ? 0 : failures + 1;
            if (failures > test.FailTolerance) EngineLog.Warning($"{test.CheckURL} doesn't answer as it should.");
        }
    }

    /// <summary>Checks a service once. A slow answer may arrive after the next check has begun.</summary>
    private IEnumerator<Wait> Check(NetworkTest test, NetworkTestResult result, Action<bool> judged)
    {
        var began = Clock.RealTime;
        var call = World.Web.Get(test.CheckURL, test.transactionTimeout);
        yield return Wait.For(() => call.Done);
        result.Response = call.Error is null ? call.Text : $"Error: {call.Error}";
        result.ResponseTime = (Clock.RealTime - began) * 1000;
        result.Pass = result.Response == test.ExpectedResponse;
        judged(result.Pass);
        (result.Pass ? OnNetworkTestSucceeded : OnNetworkTestFailed).Invoke(test);
    }
}
