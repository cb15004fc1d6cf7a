using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Controls the rumble motors of controllers on Windows and Linux, because Raylib can't. macOS has no simple API for this.
/// </summary>
public static partial class PadMotors
{
    public static IPadMotors? OfThisSystem()
    {
        if (OperatingSystem.IsWindows()) return new WindowsPadMotors();
        return OperatingSystem.IsLinux() ? new LinuxPadMotors() : null;
    }

    private static ushort ToMotorSpeed(float share) => (ushort)(Math.Clamp(share, 0, 1) * ushort.MaxValue);

    private sealed partial class WindowsPadMotors : IPadMotors
    {
        public void Turn(int pad, float heavy, float light)
        {
            var speeds = new Speeds { Heavy = ToMotorSpeed(heavy), Light = ToMotorSpeed(light) };
            SetState(pad, ref speeds); // has no effect if the controller is missing
        }

        private struct Speeds
        {
            public ushort Heavy, Light;
        }

        [LibraryImport("xinput1_4", EntryPoint = "XInputSetState")]
        private static partial int SetState(int pad, ref Speeds speeds);
    }

    /// <summary>On Linux, a rumble effect is uploaded to the controller's device file, then played.</summary>
    private sealed unsafe partial class LinuxPadMotors : IPadMotors
    {
        private const int ReadAndWrite = 2, LongestName = 256;
        private const nuint GetName = 0x8100_4506, UploadEffect = 0x4030_4580;
        // The driver stops the rumble after LongestMilliseconds, even if the game has crashed.
        private const ushort ForceFeedback = 0x15, Rumble = 0x50, LongestMilliseconds = 5000;

        private readonly (string? Name, int File, short Effect)[] pads = new (string?, int, short)[Input.MostPads];

        public void Turn(int pad, float heavy, float light)
        {
            if (Find(pad) is not (>= 0 and var file)) return;
            var effect = new Effect
            {
                Kind = Rumble, Id = pads[pad].Effect, Length = LongestMilliseconds,
                Heavy = ToMotorSpeed(heavy), Light = ToMotorSpeed(light),
            };
            if (Control(file, UploadEffect, &effect) < 0)
            {
                // This controller has rumbled before, so the upload fails because it was unplugged. Its file is closed, as it gets another
                // one when it is plugged in again.
                if (pads[pad].Effect >= 0) CloseFileOf(pad);
                return;
            }
            pads[pad].Effect = effect.Id;
            var play = new Event { Kind = ForceFeedback, Code = (ushort)effect.Id, Value = heavy + light > 0 ? 1 : 0 };
            Write(file, &play, sizeof(Event));
        }

        /// <summary>
        /// Opens a controller's device file and returns its descriptor, or -1 if there is none. Raylib only returns the names of
        /// controllers. So the second of two controllers with the same name gets the second file with that name.
        /// </summary>
        private int Find(int pad)
        {
            if (Raylib.GetGamepadName_(pad) is not { } name) return -1;
            if (name == pads[pad].Name) return pads[pad].File;
            CloseFileOf(pad);
            var equalPads = Enumerable.Range(0, pad)
                .Count(other => Raylib.IsGamepadAvailable(other) && Raylib.GetGamepadName_(other) == name);
            pads[pad] = (name, -1, -1);
            if (!Directory.Exists("/dev/input")) return -1;
            foreach (var path in Directory.EnumerateFiles("/dev/input", "event*").Order(StringComparer.Ordinal))
            {
                var file = Open(path, ReadAndWrite);
                if (file < 0) continue;
                if (NameOf(file) == name && equalPads-- == 0) return pads[pad].File = file;
                Close(file);
            }
            return -1;
        }

        private void CloseFileOf(int pad)
        {
            if (pads[pad] is { Name: not null, File: >= 0 and var file }) Close(file);
            pads[pad].Name = null;
        }

        private static string? NameOf(int file)
        {
            var name = stackalloc byte[LongestName];
            return Control(file, GetName, name) < 0 ? null : Marshal.PtrToStringUTF8((nint)name);
        }

        [StructLayout(LayoutKind.Explicit, Size = 48)]
        private struct Effect
        {
            [FieldOffset(0)] public ushort Kind;
            [FieldOffset(2)] public short Id; // -1 for a new effect; the driver then writes its id here
            [FieldOffset(10)] public ushort Length;
            [FieldOffset(16)] public ushort Heavy;
            [FieldOffset(18)] public ushort Light;
        }

        [StructLayout(LayoutKind.Explicit, Size = 24)]
        private struct Event
        {
            [FieldOffset(16)] public ushort Kind;
            [FieldOffset(18)] public ushort Code;
            [FieldOffset(20)] public int Value;
        }

        [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
        private static partial int Open(string path, int how);

        [LibraryImport("libc", EntryPoint = "close")]
        private static partial int Close(int file);

        [LibraryImport("libc", EntryPoint = "ioctl")]
        private static partial int Control(int file, nuint request, void* data);

        [LibraryImport("libc", EntryPoint = "write")]
        private static partial nint Write(int file, void* data, nint size);
    }
}
