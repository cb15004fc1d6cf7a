using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Tools;

/// <summary>The local server as a process of its own, which can be killed to simulate a crash.</summary>
public sealed class ServerProcess : IDisposable
{
    /// <summary>Reserved TCP ports. To reserve one, this process opens the UDP port of the same number, which servers don't use.</summary>
    private static readonly List<UdpClient> reservations = [];

    private readonly Process process;

    /// <param name="folder">The folder of the server's database.</param>
    /// <param name="port">The port of a killed server, to restart it there; null for a new port.</param>
    public ServerProcess(string folder, int? port = null)
    {
        string[] arguments =
        [
            typeof(ServerProcess).Assembly.Location, "server", "--development", "--data", folder,
            "--port", $"{port ?? ReservePort()}", "--with", $"{Environment.ProcessId}",
        ];
        process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var greeting = process.StandardOutput.ReadLine()
            ?? throw new InvalidOperationException($"The server can't start. {process.StandardError.ReadToEnd()}");
        process.BeginErrorReadLine(); // Reads and discards the server's errors, as a full pipe would block it.
        Address = greeting.Split(' ').First(static word => word.StartsWith("http")).TrimEnd('.');
    }

    /// <summary>
    /// Reserves an unused port until this process ends, so that a killed server can restart on it. Operating systems don't assign ports
    /// from this range by themselves.
    /// </summary>
    public static int ReservePort()
    {
        while (true)
        {
            var port = Random.Shared.Next(30_000, 32_768);
            try
            {
                reservations.Add(new UdpClient(new IPEndPoint(IPAddress.Loopback, port)));
                return port;
            }
            catch (SocketException) { } // Another process has reserved the port.
        }
    }

    /// <summary>The server's base address, which ends in "/".</summary>
    public string Address { get; }

    public int Port => new Uri(Address).Port;

    public double Megabytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1e6;
        }
    }

    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Dispose()
    {
        Kill();
        process.Dispose();
    }
}
