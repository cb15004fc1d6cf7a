using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Plays a mixer's sound on the audio device. Without a device it logs a message, and the game is silent.</summary>
public sealed unsafe partial class Speaker : IDisposable
{
    private const int Channels = 2;

    /// <summary>Samples per buffer. They last about 12 ms, so that sounds have no audible delay.</summary>
    private const int BufferFrames = 512;

    /// <summary>If the device hasn't asked for sound for this time, it has stopped.</summary>
    private static readonly TimeSpan LongestGap = TimeSpan.FromSeconds(2);

    /// <summary>Longest time from the mixing of a sound until the device has played it.</summary>
    private static readonly TimeSpan DeviceDelay = TimeSpan.FromMilliseconds(50);

    // Static, as the device calls a static method. There is only one device.
    private static Mixer? playedMixer;
    private static long lastFillTime = Stopwatch.GetTimestamp();
    private static int audioThread; // Linux id of the audio thread, which calls Fill

    private readonly Mixer mixer;
    private readonly bool hasDevice;
    private AudioStream stream;
    private Task closing = Task.CompletedTask;

    public Speaker(Mixer mixer)
    {
        this.mixer = mixer;
        SilenceAlsa();
        Open();
        hasDevice = Raylib.IsAudioDeviceReady();
        if (!hasDevice) EngineLog.Warning("There is no sound device: the game is silent.");
    }

    private void Open()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (!Raylib.IsAudioDeviceReady()) return;
        playedMixer = mixer;
        mixer.HasOutput = true;
        Raylib.SetAudioStreamBufferSizeDefault(BufferFrames);
        stream = Raylib.LoadAudioStream(Mixer.SampleRate, 8 * sizeof(float), Channels);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Opens the device again if it has stopped, as when PulseAudio or PipeWire was restarted. Called in every frame.</summary>
    public void KeepOpen()
    {
        if (!hasDevice || Stopwatch.GetElapsedTime(lastFillTime) < LongestGap) return;
        lastFillTime = Stopwatch.GetTimestamp(); // the next attempt follows after the same time
        Close();
        if (closing.IsCompleted) Open();
    }

    /// <summary>Fills the device's buffer. Runs on the audio thread, where an unhandled exception would end the program.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        lastFillTime = Stopwatch.GetTimestamp();
        if (OperatingSystem.IsLinux()) audioThread = GetThreadId();
        var sound = new Span<float>(buffer, (int)frames * Channels);
        sound.Clear();
        try
        {
            playedMixer?.Render(sound);
        }
        catch (Exception fault)
        {
            EngineLog.Error($"The sound output has failed: {fault}");
            StopMixing();
        }
    }

    private static void StopMixing()
    {
        if (playedMixer is { } mixer) mixer.HasOutput = false;
        playedMixer = null;
    }

    /// <summary>Silences ALSA, which writes dozens of lines to the terminal on machines without a sound card.</summary>
    private static void SilenceAlsa()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var library)) return;
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    /// <summary>Fades out all sounds, and closes the device.</summary>
    public void Dispose()
    {
        if (mixer is { HasOutput: true, Paused: false })
        {
            mixer.Paused = true;
            Thread.Sleep(TimeSpan.FromSeconds(Mixer.PauseFadeSeconds) + DeviceDelay);
        }
        Close();
    }

    /// <summary>
    /// Closes the device. If the system's sound server has ended, the audio thread waits for it for ever, and Raylib for the audio thread.
    /// On Linux, a signal interrupts this. Otherwise, the device closes with the program.
    /// </summary>
    private void Close()
    {
        const int attempts = 5, continueSignal = 18; // number of SIGCONT
        StopMixing();
        if (!Raylib.IsAudioDeviceReady()) return;
        if (closing.IsCompleted)
        {
            Raylib.UnloadAudioStream(stream);
            closing = Task.Run(Raylib.CloseAudioDevice);
        }
        using var handler = OperatingSystem.IsLinux() ? PosixSignalRegistration.Create(PosixSignal.SIGCONT, static _ => { }) : null;
        for (var i = 0; i < attempts && !closing.Wait(TimeSpan.FromMilliseconds(20)); i++)
            if (handler is not null) SendSignal(Environment.ProcessId, audioThread, continueSignal);
    }

    [LibraryImport("libc", EntryPoint = "gettid")]
    private static partial int GetThreadId();

    [LibraryImport("libc", EntryPoint = "tgkill")]
    private static partial int SendSignal(int process, int thread, int signal);
}
