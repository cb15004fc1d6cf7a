using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Detects clicks that begin and end within one frame, such as taps on a touchpad. Raylib only reports whether the button is down now, so
/// the detectors use the API of each system.
/// </summary>
public abstract partial class ShortClickDetector
{
    public static ShortClickDetector OfThisSystem() =>
        OperatingSystem.IsWindows() ? new WindowsDetector() : OperatingSystem.IsMacOS() ? new MacDetector() : new X11Detector();

    /// <summary>True if the left button was pressed anywhere since the last call. Call it before the window's events are polled.</summary>
    public abstract bool Pressed();

    private sealed partial class WindowsDetector : ShortClickDetector
    {
        private const int ButtonsSwapped = 23;

        public override bool Pressed() => (GetAsyncKeyState(GetSystemMetrics(ButtonsSwapped) == 0 ? 1 : 2) & 1) != 0;

        [LibraryImport("user32")]
        private static partial short GetAsyncKeyState(int key);

        [LibraryImport("user32")]
        private static partial int GetSystemMetrics(int index);
    }

    private sealed partial class MacDetector : ShortClickDetector
    {
        private const uint LeftMouseDown = 1;
        private uint last = Count(0, LeftMouseDown);

        public override bool Pressed()
        {
            var before = last;
            return (last = Count(0, LeftMouseDown)) != before;
        }

        [LibraryImport("/System/Library/Frameworks/ApplicationServices.framework/ApplicationServices",
            EntryPoint = "CGEventSourceCounterForEventType")]
        private static partial uint Count(int state, uint type);
    }

    private sealed unsafe partial class X11Detector : ShortClickDetector
    {
        private const int AllMasterDevices = 1;
        private const int RawButtonPress = 15;

        private readonly nint display = X11.OpenDisplay(0);

        public X11Detector()
        {
            try { Listen(); }
            catch (DllNotFoundException) { } // without libXi, quick taps are missed, and all else works
        }

        private void Listen()
        {
            int major = 2, minor = 0;
            if (display == 0 || QueryVersion(display, &major, &minor) != 0) return;
            var bits = stackalloc byte[2] { 0, 1 << (RawButtonPress - 8) };
            var wanted = new EventMask { Device = AllMasterDevices, Length = 2, Bits = bits };
            SelectEvents(display, RootWindow(display), &wanted, 1);
            Flush(display);
        }

        public override bool Pressed()
        {
            var pressed = false;
            Event received;
            while (display != 0 && X11.Pending(display) > 0)
            {
                X11.NextEvent(display, &received);
                if (GetEventData(display, &received) == 0) continue;
                pressed |= received.Data->Button == 1;
                FreeEventData(display, &received);
            }
            return pressed;
        }

        [StructLayout(LayoutKind.Sequential)]
        private struct EventMask
        {
            public int Device;
            public int Length;
            public byte* Bits;
        }

        [StructLayout(LayoutKind.Explicit, Size = X11.EventSize)]
        private struct Event
        {
            [FieldOffset(48)] public RawEvent* Data;
        }

        [StructLayout(LayoutKind.Explicit)]
        private struct RawEvent
        {
            [FieldOffset(56)] public int Button;
        }

        [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
        private static partial nint RootWindow(nint display);

        [LibraryImport("libX11.so.6", EntryPoint = "XFlush")]
        private static partial int Flush(nint display);

        [LibraryImport("libX11.so.6", EntryPoint = "XGetEventData")]
        private static partial int GetEventData(nint display, Event* what);

        [LibraryImport("libX11.so.6", EntryPoint = "XFreeEventData")]
        private static partial void FreeEventData(nint display, Event* what);

        [LibraryImport("libXi.so.6", EntryPoint = "XIQueryVersion")]
        private static partial int QueryVersion(nint display, int* major, int* minor);

        [LibraryImport("libXi.so.6", EntryPoint = "XISelectEvents")]
        private static partial int SelectEvents(nint display, nint window, EventMask* masks, int count);
    }
}
