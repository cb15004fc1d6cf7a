using System.Globalization;

namespace Tools;

/// <summary>
/// Input events with their times, read from a text file. They are handled like events of real devices.
/// </summary>
public sealed class InputScript
{
    public const string Help = """
        Each line has a time and an input. The time is in seconds since the start, or "+0.5" since the line before.
          1     hold Right 1.5              holds a key for 1.5 seconds
          +0.2  tap Space                   presses a key briefly; "press" and "release" do only one half of that
          +0    push PadLeftStickRight 0.7  moves a stick or trigger 70 % of the way
          +0    tap PadSouth@2              presses a button of the second controller
          3     click 640 360               clicks at a point in pixels from the upper left corner; "50% 25%" are shares of the size
          3.5   drag 50% 80% 50% 20% 0.4    drags from one point to another within 0.4 seconds
          4     move 10 10                  moves the mouse without a click
          4     wheel -3                    turns the mouse wheel down by 3 notches
          4     touch 1 down 100 200        puts finger 1 on a point; "touch 1 move X Y" and "touch 1 up X Y" follow
          5     type Hello!                 types letters into a text field
        Empty lines and everything after "#" are skipped. Keys are called A, 7, Left, Space, Enter, LeftShift, F5, PadSouth ...
        """;

    private const double TapSeconds = 0.05;
    private const double DragMoveSeconds = 1.0 / 60;

    private readonly List<(double Time, Func<Vector2, InputEvent> Make)> steps = [];
    private int next;

    /// <summary>Time of the last event in seconds; 0 for an empty script.</summary>
    public double End => steps.Count == 0 ? 0 : steps[^1].Time;

    /// <summary>Reads a script. A mistake throws a <see cref="FormatException"/> that names the line.</summary>
    public static InputScript Parse(string text)
    {
        var script = new InputScript();
        var time = 0.0;
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                if (words.Length == 1) throw new FormatException("There is no command after the time.");
                time = words[0][0] == '+' ? time + Number(words[0][1..]) : Number(words[0]);
                script.Add(time, words[1], words[2..]);
            }
            catch (FormatException fault)
            {
                throw new FormatException($"line {number}, \"{line.Trim()}\": {fault.Message}");
            }
        }
        var ordered = script.steps.OrderBy(step => step.Time).ToList();
        script.steps.Clear();
        script.steps.AddRange(ordered);
        return script;
    }

    /// <summary>Adds the events that are due at a time, in seconds, to the input. Each event is added only once.</summary>
    public void Play(Input input, double time, Vector2 screen)
    {
        for (; next < steps.Count && steps[next].Time <= time; next++) input.Push(steps[next].Make(screen));
    }

    private void Add(double time, string verb, string[] words)
    {
        switch (verb, words)
        {
            case ("press", [var key]): Push(time, key, 1); break;
            case ("release", [var key]): Push(time, key, 0); break;
            case ("push", [var key, var value]): Push(time, key, Number(value)); break;
            case ("tap", [var key]): Hold(time, key, TapSeconds); break;
            case ("hold", [var key, var seconds]): Hold(time, key, Number(seconds)); break;
            case ("type", [_, ..]):
                foreach (var rune in string.Join(' ', words).EnumerateRunes()) Add(time, _ => InputEvent.Type(rune.Value));
                break;
            case ("wheel", [var notches]):
                var turned = new Vector2(0, (float)Number(notches));
                Add(time, _ => InputEvent.Wheel(turned));
                break;
            case ("move", [var x, var y]): Point(time, InputKind.PointerMove, 0, new Place(x, y)); break;
            case ("click", [var x, var y]): Drag(time, new Place(x, y), new Place(x, y), TapSeconds); break;
            case ("drag", [var x1, var y1, var x2, var y2, var seconds]):
                Drag(time, new Place(x1, y1), new Place(x2, y2), Number(seconds));
                break;
            case ("touch", [var finger, "down" or "move" or "up", var x, var y]):
                var kind = words[1] switch { "down" => InputKind.PointerDown, "move" => InputKind.PointerMove, _ => InputKind.PointerUp };
                Point(time, kind, (int)Number(finger), new Place(x, y));
                break;
            default:
                throw new FormatException("Unknown command. There are: press, release, tap, hold KEY; push KEY AMOUNT; "
                    + "click, move X Y; drag X Y X Y SECONDS; touch FINGER down|move|up X Y; wheel NOTCHES; type TEXT.");
        }
    }

    private void Add(double time, Func<Vector2, InputEvent> make) => steps.Add((time, make));

    private void Push(double time, string name, double value)
    {
        var parts = name.Split('@');
        if (!Keys.TryParse(parts[0], out var key)) throw new FormatException($"There is no key \"{parts[0]}\".");
        var pad = parts.Length > 1 ? (int)Number(parts[1]) - 1 : 0;
        if (pad is < 0 or >= Input.MostPads) throw new FormatException($"Controllers are numbered from 1 to {Input.MostPads}.");
        Add(time, _ => InputEvent.MoveAxis(key, (float)value, pad));
    }

    private void Hold(double time, string key, double seconds)
    {
        Push(time, key, 1);
        Push(time + seconds, key, 0);
    }

    private void Drag(double time, Place from, Place to, double seconds)
    {
        Point(time, InputKind.PointerMove, 0, from);
        Point(time, InputKind.PointerDown, 0, from);
        if (from != to)
            for (var t = DragMoveSeconds; t < seconds; t += DragMoveSeconds)
                Point(time + t, InputKind.PointerMove, 0, Place.Between(from, to, (float)(t / seconds)));
        Point(time + seconds, InputKind.PointerMove, 0, to);
        Point(time + seconds, InputKind.PointerUp, 0, to);
    }

    private void Point(double time, InputKind kind, int finger, Place place) =>
        Add(time, screen => InputEvent.Pointer(kind, place.On(screen), finger));

    private static double Number(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number)
            ? number
            : throw new FormatException($"\"{text}\" is not a number.");

    /// <summary>A point on the screen from its upper left corner: a share of its size plus a number of pixels.</summary>
    private readonly record struct Place(Vector2 Share, Vector2 Pixels)
    {
        public Place(string x, string y) : this(new Vector2(ShareOf(x), ShareOf(y)), new Vector2(PixelsOf(x), PixelsOf(y))) { }

        public static Place Between(Place from, Place to, float share) =>
            new(Vector2.Lerp(from.Share, to.Share, share), Vector2.Lerp(from.Pixels, to.Pixels, share));

        public Vector2 On(Vector2 screen)
        {
            var place = Share * screen + Pixels;
            return place with { Y = screen.Y - place.Y };
        }

        private static float ShareOf(string text) => text.EndsWith('%') ? (float)Number(text[..^1]) / 100 : 0;
        private static float PixelsOf(string text) => text.EndsWith('%') ? 0 : (float)Number(text);
    }
}
