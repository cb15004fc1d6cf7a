namespace Orvane.Data;

/// <summary>Part of a back-end that DataManager needs to connect to it.</summary>
public interface IDataProvider
{
    Listeners<object, DataEventArgs> OnConnected { get; }
    Listeners<object, DataEventArgs> OnConnectionFailed { get; }

    /// <summary>
    /// Returns true if the back-end has begun to connect. It then reports the result through one of its events, perhaps before this call
    /// returns. Returns false if the back-end isn't available, so that the next back-end is tried.
    /// </summary>
    bool Initialize();
}

/// <param name="data">Additional data, such as the answer of a server or the path of a file.</param>
public sealed class DataEventArgs(object? data = null) : EventArgs
{
    public readonly object? data = data;
}
