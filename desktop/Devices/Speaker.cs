using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Plays a mixer's sound on the audio device. Without a device it logs a message, and the game is silent.</summary>
public sealed unsafe class Speaker : IDisposable
{
    private const int Channels = 2;

    /// <summary>Samples per buffer. They last about 12 ms, so that sounds have no audible delay.</summary>
    private const int BufferFrames = 512;

    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);

    private static Mixer? playedMixer;
    private AudioStream stream;

    public Speaker(Mixer mixer)
    {
        SilenceAlsa();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (!Raylib.IsAudioDeviceReady())
        {
            EngineLog.Message("There is no sound device: the game is silent.");
            return;
        }
        playedMixer = mixer;
        mixer.HasOutput = true;
        Raylib.SetAudioStreamBufferSizeDefault(BufferFrames);
        stream = Raylib.LoadAudioStream(Mixer.SampleRate, 8 * sizeof(float), Channels);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Pauses all sounds, or resumes them where they stopped.</summary>
    public void Pause(bool paused)
    {
        if (!Raylib.IsAudioDeviceReady()) return;
        if (paused) Raylib.PauseAudioStream(stream);
        else Raylib.ResumeAudioStream(stream);
    }

    /// <summary>Fills the device's buffer. Runs in the device's own thread, where an unhandled exception would end the program.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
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

    public void Dispose()
    {
        if (!Raylib.IsAudioDeviceReady()) return;
        Raylib.UnloadAudioStream(stream);
        // If the system's sound server has ended, this would wait for ever. The device closes with the program in any case.
        Task.Run(Raylib.CloseAudioDevice).Wait(CloseTimeout);
        StopMixing();
    }
}
