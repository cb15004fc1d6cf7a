using System.Runtime.CompilerServices;

namespace FumbleStar;

/// <summary>
/// Checks that each button does something. One of a group may be the chosen one, which does nothing until another has been pressed. Much of
/// the screen moves by itself, so it is also watched for a while before the press.
/// </summary>
public sealed class ButtonCheck
{
    private const double TimeToAct = 1;   // seconds
    private const double RetryAfter = 30; // seconds until a button is tried again, as things may have changed by then
    private const int Chances = 3;

    /// <summary>
    /// Names of buttons, or of what contains them, that may do nothing: they only cheer or hop, or their choice is often active already.
    /// </summary>
    private static readonly string[] exemptNames = ["banner", "CONCEDE", "game", "kind", "modes", "pages", "prize", "quality", "slot", "stage", "Stairs"];

    private static readonly char[] digits = [.. "0123456789"];

    private readonly HashSet<string> workingButtons = [];
    private readonly Dictionary<string, (int Presses, double Last)> idle = [];
    private readonly ConditionalWeakTable<Transform, Dictionary<string, Control>> lastPressed = []; // last pressed control of each kind, by their parent

    /// <summary>True if the button has already done something, or need not.</summary>
    public bool NeedsNoCheck(Control button) => workingButtons.Contains(button.Object.Path) || exemptNames.Contains(button.Object.Name.Split('-')[0]) || exemptNames.Contains(button.Transform.Parent?.Object.Name);

    /// <summary>True if the button has done nothing so far, and should be pressed again.</summary>
    public bool NeedsRetry(Control button) => idle.TryGetValue(button.Object.Path, out var known) && Math.Abs(button.Clock.RealTime - known.Last) > RetryAfter && !MayBeChosen(button);

    /// <summary>True if the button is one of several flags, plays or the like, and no other has been pressed since.</summary>
    private bool MayBeChosen(Control button) =>
        button.Transform.Parent is { } place && Enumerable.Range(0, place.ChildCount).Count(other => KindOf(place.Child(other)) == KindOf(button.Transform)) > 1
        && (!lastPressed.TryGetValue(place, out var pressed) || pressed.GetValueOrDefault(KindOf(button.Transform), button) == button);

    /// <summary>The name without its number: "flag-1" and "flag-2" are of one kind.</summary>
    private static string KindOf(Transform thing) => thing.Object.Name.TrimEnd(digits);

    /// <summary>Called when a control is pressed.</summary>
    public void OnPress(Control control)
    {
        if (control.Transform.Parent is { } place) lastPressed.GetOrCreateValue(place)[KindOf(control.Transform)] = control;
    }

    /// <summary>Called when a button has done something. It may do nothing when it is pressed again.</summary>
    public void MarkWorking(string path)
    {
        workingButtons.Add(path);
        idle.Remove(path);
    }

    /// <param name="press">Presses the button; false if that is no longer possible.</param>
    /// <param name="wait">Runs the game for so many seconds.</param>
    /// <returns>The fault; null if there is none so far.</returns>
    public string? PressAndCheck(Button button, Func<bool> press, Action<double> wait)
    {
        var (world, name) = (button.World, button.Object.Path);
        var first = TakeSnapshot(world);
        wait(TimeToAct);
        var before = TakeSnapshot(world);
        var mayBeChosen = MayBeChosen(button);
        if (!press()) return null;
        wait(TimeToAct);
        if (Changes(before, TakeSnapshot(world)).Except(Changes(first, before)).Any())
        {
            MarkWorking(name);
            return null;
        }
        var presses = idle.GetValueOrDefault(name).Presses + (mayBeChosen ? 0 : 1);
        idle[name] = (presses, world.Clock.RealTime);
        return presses == Chances ? $"{name} does nothing" : null;
    }

    /// <summary>Snapshot of all visible graphics, the scene and the latest request to the server.</summary>
    private static Dictionary<string, object?> TakeSnapshot(World world)
    {
        var seen = new Dictionary<string, object?> { ["scene"] = world.Scenes.Active.Name, ["office"] = world.Web.LatestPost };
        foreach (var piece in world.FindComponents<Graphic>())
        {
            if (piece.GetComponentInParent<Shine>() is not null) continue; // it moves over buttons by itself
            var path = piece.Object.Path;
            Add($"{path} says", piece switch { Label label => label.Text, Image image => image.Sprite?.Name, _ => "" });
            Add($"{path} lies", Vector2.Round(VirtualHand.BoundsOf(piece.RectTransform).Center));
            Add($"{path} shines", piece.Color);
        }
        return seen;

        void Add(string what, object? how) => seen[what] = $"{seen.GetValueOrDefault(what)} {how}";
    }

    private static IEnumerable<string> Changes(Dictionary<string, object?> before, Dictionary<string, object?> after) =>
        before.Keys.Union(after.Keys).Where(piece => !Equals(before.GetValueOrDefault(piece), after.GetValueOrDefault(piece)));
}
