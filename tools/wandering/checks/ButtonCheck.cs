using System.Runtime.CompilerServices;

namespace Tools;

/// <summary>
/// Checks that each button changes something on the screen, or sends a request. Changes that also happen without a press don't count. In a
/// group of choices, the selected one may do nothing until another one has been pressed.
/// </summary>
public sealed class ButtonCheck
{
    private const double TimeToAct = 1;   // longest time in seconds from a press to its visible effect or its request
    private const double RetryAfter = 30; // seconds until a button that did nothing is pressed again
    private const int MostFailures = 3;  // a fault is reported after this many presses without effect

    /// <summary>
    /// Buttons that may do nothing, by their own name or their parent's. They only start an animation or a sound, or select what is often
    /// selected already.
    /// </summary>
    private static readonly string[] exemptNames =
        ["banner", "CONCEDE", "game", "kind", "modes", "pages", "pond", "prize", "quality", "slot", "stage", "Stairs"];

    private static readonly char[] digits = [.. "0123456789"];

    private readonly HashSet<string> workingButtons = [];
    private readonly Dictionary<string, (int Presses, double Last)> idle = [];
    // For each parent object: its last pressed child of each kind. "flag-1" and "flag-2" are of one kind.
    private readonly ConditionalWeakTable<Transform, Dictionary<string, Control>> lastPressed = [];

    /// <summary>True if the button has worked before, or is exempt.</summary>
    public bool NeedsNoCheck(Control button) =>
        workingButtons.Contains(button.Object.Path) || exemptNames.Contains(button.Object.Name.Split('-')[0])
        || exemptNames.Contains(button.Transform.Parent?.Object.Name);

    /// <summary>True if the button did nothing when it was last pressed, and another press is due.</summary>
    public bool NeedsRetry(Control button) =>
        idle.TryGetValue(button.Object.Path, out var known)
        && Math.Abs(button.Clock.RealTime - known.Last) > RetryAfter
        && !MayBeChosen(button);

    /// <summary>
    /// True if the button belongs to a group of choices, and may be the selected one: no other button of the group was pressed after it.
    /// </summary>
    private bool MayBeChosen(Control button) =>
        button.Transform.Parent is { } place
        && Enumerable.Range(0, place.ChildCount).Count(other => KindOf(place.Child(other)) == KindOf(button.Transform)) > 1
        && (!lastPressed.TryGetValue(place, out var pressed) || pressed.GetValueOrDefault(KindOf(button.Transform), button) == button);

    /// <summary>The object's name without its number: "flag-1" and "flag-2" are of one kind.</summary>
    private static string KindOf(Transform thing) => thing.Object.Name.TrimEnd(digits);

    /// <summary>Records a press, so that the selected button of a group of choices is known.</summary>
    public void OnPress(Control control)
    {
        if (control.Transform.Parent is { } place) lastPressed.GetOrCreateValue(place)[KindOf(control.Transform)] = control;
    }

    /// <summary>Records that a button works, so that it isn't checked again.</summary>
    public void MarkWorking(string path)
    {
        workingButtons.Add(path);
        idle.Remove(path);
    }

    /// <summary>Presses a button, and compares the screen before and after.</summary>
    /// <param name="press">Presses the button; false if that is no longer possible.</param>
    /// <param name="wait">Runs the game for a number of seconds.</param>
    /// <returns>A message when the button has done nothing for the third time; otherwise null.</returns>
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
        return presses == MostFailures ? $"{name} does nothing" : null;
    }

    /// <summary>Snapshot of all visible graphics, the scene and the latest request to the server.</summary>
    private static Dictionary<string, object?> TakeSnapshot(World world)
    {
        var seen = new Dictionary<string, object?> { ["scene"] = world.Scenes.Active.Name, ["request"] = world.Web.LatestPost };
        foreach (var piece in world.FindComponents<Graphic>())
        {
            if (piece.GetComponentInParent<Shine>() is not null) continue; // an animation that moves over buttons by itself
            var path = piece.Object.Path;
            Add($"{path} says", piece switch { Label label => label.Text, Image image => image.Sprite?.Name, _ => "" });
            Add($"{path} lies", Vector2.Round(SimulatedInput.BoundsOf(piece.RectTransform).Center));
            Add($"{path} shines", piece.Color);
        }
        return seen;

        void Add(string what, object? how) => seen[what] = $"{seen.GetValueOrDefault(what)} {how}";
    }

    private static IEnumerable<string> Changes(Dictionary<string, object?> before, Dictionary<string, object?> after) =>
        before.Keys.Union(after.Keys).Where(piece => !Equals(before.GetValueOrDefault(piece), after.GetValueOrDefault(piece)));
}
