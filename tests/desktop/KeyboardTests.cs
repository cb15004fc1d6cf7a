using System.Runtime.InteropServices;
using Desktop;
using Engine;
using Raylib_cs;

namespace Tests;

/// <summary>Keys of the system's keyboard, from the game's real window to the player on the field. Uses a virtual screen.</summary>
public sealed partial class KeyboardTests
{
    private static readonly string[] actions = ["Left", "Right", "Jump", "Throw", "Pause"];

    /// <summary>
    /// What the system reports during a frame, the events that the game gets, and the player's actions that they start or end. "+" is a
    /// press, "-" a release, "=" the repetition of a key that is held down. For a repetition, the system reports another press.
    /// </summary>
    private static readonly (string Keys, string Events, string Actions)[] frames =
    [
        ("+Right", "+Right", "+Right"),
        ("+x", "+X 'x'", "+Throw"),
        ("-Right", "-Right", "-Right"),
        ("-x", "-X", "-Throw"),

        // taps that begin or end within a slow frame
        ("+space -space", "+Space ' ' -Space", "+Jump -Jump"),
        ("+space -space +space", "+Space ' ' -Space +Space ' '", "+Jump -Jump +Jump"),
        ("-space +space", "-Space +Space ' '", "-Jump +Jump"),
        ("-space", "-Space", "-Jump"),

        // typing
        ("+BackSpace", "+Backspace", ""),
        ("+BackSpace", "=Backspace", ""),
        ("+BackSpace +n -BackSpace", "=Backspace +N 'n' -Backspace", ""),
        ("+n +n +Return -Return -n", "=N 'n' 'n' +Enter -Enter -N", ""),
        ("+g +BackSpace +c +Tab -g -BackSpace -c -Tab", "+G 'g' +Backspace +C 'c' +Tab -Tab -C -Backspace -G", ""),

        // Another program, such as a locked screen, grabs the keyboard while a key is released.
        ("+Right", "+Right", "+Right"),
        ("grab", "-Right", "-Right"),
        ("+Right", "+Right", "+Right"),
        ("-Right", "-Right", "-Right"),

        // The keys for full screen have no other effect.
        ("+F11 -F11", "", "full screen"),
        ("+Alt_R +Return -Return -Alt_R", "+RightAlt -RightAlt", "window"),
        ("+Return -Return", "+Enter -Enter", ""),

        // Keys are named by their position. The last ones stay pressed.
        ("+a +z +0 +9", "+A 'a' +Z 'z' +Digit0 '0' +Digit9 '9'", "+Left +Jump"),
        ("+F1 +F12 +KP_0 +KP_9 +KP_Enter", "+F1 +F12 +Numpad0 +Numpad9 +NumpadEnter", ""),
        ("+Left +Up +Down +Escape +Tab", "+Left +Up +Down +Escape +Tab", "+Pause"),
        ("+Shift_R +Control_L +Control_R", "+RightShift +LeftControl +RightControl", "+Throw"),
    ];

    [Fact]
    public void Keys_pressed_in_the_window_control_the_player()
    {
        if (!OperatingSystem.IsLinux()) return; // Other systems have no virtual screen.
        using var game = Program.Start(["press-keys", .. frames.Select(static frame => frame.Keys)]);
        var received = game.StandardOutput.ReadToEnd().TrimEnd('\n').Split('\n');
        foreach (var (frame, line) in frames.Zip(received)) Assert.Equal($"{frame.Keys} | {frame.Events} | {frame.Actions}", line);
        Assert.Equal(frames.Length, received.Length);
    }

    /// <summary>Sends keys to the game's window, frame by frame, and prints what the game receives.</summary>
    internal static void PressKeys(string[] frames)
    {
        VirtualScreen.EnsureScreen();
        using var window = new GameWindow(new WindowPlace(), forScript: true);
        using var world = new World();
        world.Input.SetControls(Controls.Read());
        var (devices, keyboard) = (new PlayerDevices(world.Input), new SystemKeyboard());
        foreach (var keys in frames)
        {
            var wasFullScreen = GameWindow.Place.IsFullScreen;
            if (keys == "grab") keyboard.Grab();
            else foreach (var key in keys.Split(' ')) keyboard.Send(key[1..], isPressed: key[0] == '+');
            devices.Poll();
            world.RunFrame(0.5);
            var events = world.Input.Events.ToArray().Select(Describe).OfType<string>().ToList();
            var effects = new List<string>();
            for (var frame = 0; frame < 4; frame++) // An action changes at most once a frame.
            {
                foreach (var action in actions)
                {
                    var state = world.Input.Players[0][action];
                    if (state.Pressed || state.Released) effects.Add($"{(state.Pressed ? '+' : '-')}{action}");
                }
                world.RunFrame(0.5);
            }
            var isFullScreen = GameWindow.Place.IsFullScreen;
            if (isFullScreen != wasFullScreen) effects.Add(isFullScreen ? "full screen" : "window");
            Console.WriteLine($"{keys} | {string.Join(' ', events)} | {string.Join(' ', effects)}");
        }
    }

    private static string? Describe(InputEvent input) => input.Kind switch
    {
        InputKind.Key => $"{(input.Value > 0 ? '+' : '-')}{input.Key}",
        InputKind.KeyRepeat => $"={input.Key}",
        InputKind.Text => $"'{(char)input.Character}'",
        _ => null,
    };

    /// <summary>Sends key events to the window with the focus, as the X server does when the user presses a key.</summary>
    private sealed unsafe partial class SystemKeyboard
    {
        private const int KeyPress = 2, KeyRelease = 3;

        private readonly nint display = OpenDisplay(0), window;
        private nint time;

        public SystemKeyboard() => GetInputFocus(display, out window, out _);

        /// <param name="key">The key's name in X11, such as "Return".</param>
        public void Send(string key, bool isPressed)
        {
            var sent = new KeyEvent
            {
                Type = isPressed ? KeyPress : KeyRelease, Display = display, Window = window, Time = ++time,
                KeyCode = KeysymToKeycode(display, StringToKeysym(key)),
            };
            SendEvent(display, window, propagate: 0, eventMask: 0, &sent);
            Sync(display, discard: 0);
            Raylib.GetWindowPosition(); // Waits for an answer of the server, which comes after the event.
        }

        /// <summary>Grabs the keyboard as another program does, and ends the grab.</summary>
        public void Grab()
        {
            GrabKeyboard(display, DefaultRootWindow(display), ownerEvents: 0, pointerMode: 1, keyboardMode: 1, time: 0);
            UngrabKeyboard(display, time: 0);
            Sync(display, discard: 0);
            Raylib.GetWindowPosition();
        }

        /// <summary>The structure XKeyEvent, with the size of XEvent.</summary>
        [StructLayout(LayoutKind.Sequential, Size = 192)]
        private struct KeyEvent
        {
            public int Type;
            public nint Serial;
            public int IsSent;
            public nint Display, Window, Root, Subwindow, Time;
            public int X, Y, RootX, RootY, Modifiers, KeyCode, SameScreen;
        }

        [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
        private static partial nint OpenDisplay(nint name);

        [LibraryImport("libX11.so.6", EntryPoint = "XGetInputFocus")]
        private static partial void GetInputFocus(nint display, out nint window, out int revertTo);

        [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
        private static partial nint DefaultRootWindow(nint display);

        [LibraryImport("libX11.so.6", EntryPoint = "XGrabKeyboard")]
        private static partial void GrabKeyboard(nint display, nint window, int ownerEvents, int pointerMode, int keyboardMode, nint time);

        [LibraryImport("libX11.so.6", EntryPoint = "XUngrabKeyboard")]
        private static partial void UngrabKeyboard(nint display, nint time);

        [LibraryImport("libX11.so.6", EntryPoint = "XStringToKeysym", StringMarshalling = StringMarshalling.Utf8)]
        private static partial nint StringToKeysym(string name);

        [LibraryImport("libX11.so.6", EntryPoint = "XKeysymToKeycode")]
        private static partial byte KeysymToKeycode(nint display, nint keysym);

        [LibraryImport("libX11.so.6", EntryPoint = "XSendEvent")]
        private static partial void SendEvent(nint display, nint window, int propagate, nint eventMask, KeyEvent* sent);

        [LibraryImport("libX11.so.6", EntryPoint = "XSync")]
        private static partial void Sync(nint display, int discard);
    }
}
