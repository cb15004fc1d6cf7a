using System.Globalization;
using System.Runtime.Versioning;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Win32;

namespace Engine;

/// <summary>The graphics card, as its driver reports it.</summary>
/// <param name="Megabytes">Memory of the card; 0 if there is no card and the processor draws.</param>
/// <param name="ShaderLevel">Shader model of the card times ten: 50 for shader model 5.0.</param>
/// <param name="MultiThreaded">True if drawing uses several threads.</param>
public readonly record struct GraphicsInfo(int Megabytes, int ShaderLevel, bool MultiThreaded);

/// <summary>The machine on which the game runs.</summary>
public static class SystemInfo
{
    /// <summary>Processor frequency that is assumed if the system doesn't report it.</summary>
    private const int DefaultMegahertz = 2500;

    public static int ProcessorCount => Environment.ProcessorCount;
    public static int ProcessorMegahertz { get; } = ReadMegahertz();
    public static int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The graphics card in use. Set by the program that opens the window; all zeros without a window.</summary>
    public static GraphicsInfo Graphics { get; set; }

    /// <summary>A permanent id of this machine that other programs don't know; empty if the system has none.</summary>
    public static string DeviceId { get; } = ReadDeviceId();

    /// <summary>The user's country in two letters, such as "DE"; empty if the system has none set.</summary>
    public static string Region { get; } = ReadRegion();

    private static int ReadMegahertz()
    {
        if (OperatingSystem.IsWindows())
            return ReadRegistry(@"HARDWARE\DESCRIPTION\System\CentralProcessor\0", "~MHz") as int? ?? DefaultMegahertz;
        var highest = ReadFirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
        if (int.TryParse(highest, CultureInfo.InvariantCulture, out var kilohertz)) return kilohertz / 1000;
        var current = ReadFirstLine("/proc/cpuinfo", "cpu MHz")?.Split(':')[^1];
        return float.TryParse(current, CultureInfo.InvariantCulture, out var megahertz) ? (int)megahertz : DefaultMegahertz;
    }

    private static string ReadDeviceId()
    {
        var machine = OperatingSystem.IsWindows()
            ? ReadRegistry(@"SOFTWARE\Microsoft\Cryptography", "MachineGuid") as string
            : ReadFirstLine("/etc/machine-id");
        if (string.IsNullOrEmpty(machine)) return "";
        // The system's own id would identify the machine to others as well, so only a hash is used.
        var hash = HMACSHA256.HashData(Encoding.UTF8.GetBytes(machine), "device id"u8);
        return Convert.ToHexStringLower(hash.AsSpan(0, 16));
    }

    private static string ReadRegion()
    {
        // Locale names such as "de_DE.UTF-8", or "de-DE" on Windows. "C" has no country.
        string?[] locales = OperatingSystem.IsWindows()
            ? [Registry.GetValue(@"HKEY_CURRENT_USER\Control Panel\International", "LocaleName", null) as string]
            : [Environment.GetEnvironmentVariable("LC_ALL"), Environment.GetEnvironmentVariable("LANG")];
        var locale = Array.Find(locales, locale => !string.IsNullOrEmpty(locale)) ?? "";
        var region = locale.Split('.', '@')[0].Split('_', '-')[^1];
        return region.Length == 2 && region.All(char.IsAsciiLetterUpper) ? region : "";
    }

    /// <summary>
    /// Returns the first line that starts with <paramref name="beginning"/>; null if there is none or the file can't be read.
    /// </summary>
    private static string? ReadFirstLine(string file, string beginning = "")
    {
        try
        {
            return File.ReadLines(file).FirstOrDefault(line => line.StartsWith(beginning, StringComparison.Ordinal));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    [SupportedOSPlatform("windows")]
    private static object? ReadRegistry(string key, string name) => Registry.GetValue($@"HKEY_LOCAL_MACHINE\{key}", name, null);
}
