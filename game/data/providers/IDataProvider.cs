namespace Orvane.Data;

/// <summary>What the mediator needs of a back-end before it uses it.</summary>
public interface IDataProvider
{
    Listeners<object, DataEventArgs> OnConnected { get; }
    Listeners<object, DataEventArgs> OnConnectionFailed { get; }

    /// <summary>
    /// True when it has begun to connect: it then tells the outcome through one of its events, perhaps before this call returns.
    /// False when it can't serve, so that the next is tried.
    /// </summary>
    bool Initialize();
}

/// <param name="data">What belongs to the report, such as the answer of a server or the path of a file.</param>
public sealed class DataEventArgs(object? data = null) : EventArgs
{
    public readonly object? data = data;
}
