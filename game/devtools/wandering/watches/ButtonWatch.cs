using System.Runtime.InteropServices;
using System.Text;

namespace FumbleStar;

/// <summary>A button does something, if not each time.</summary>
/// <param name="where">Tells the place.</param>
/// <param name="deeds">Counts what he does.</param>
public sealed class ButtonWatch(World world, Func<string> where, Func<int> deeds) : Watch
{
    private const double TimeToAct = 0.9; // seconds
    private const int Chances = 4;        // presses

    private readonly Dictionary<string, int> idle = []; // how often each did nothing, as long as it never did anything
    private (string Button, string Before, double Time, int Press)? pressed;

    /// <summary>Somebody is about to press it.</summary>
    public void Expect(Button button) => pressed = ($"{where()}: {button.Object.Name}", Picture(), world.Clock.RealTime, deeds());

    protected override string? Look(double now)
    {
        if (pressed is not { } last || now < last.Time + TimeToAct) return null;
        pressed = null;
        if (deeds() != last.Press + 1) return null; // whatever has changed, something else may have done it
        if (Picture() != last.Before) idle[last.Button] = int.MinValue;
        else if (++CollectionsMarshal.GetValueRefOrAddDefault(idle, last.Button, out _) == Chances) return $"{last.Button} does nothing";
        return null;
    }

    /// <summary>What people see but for its place, as much moves by itself; and what the office is asked.</summary>
    private string Picture()
    {
        var text = new StringBuilder(where()).Append(world.Web.LatestPost?.GetHashCode());
        foreach (var label in world.FindComponents<Label>()) text.Append(label.Text);
        foreach (var image in world.FindComponents<Image>()) text.Append(image.Sprite?.Name).Append(image.Color);
        return text.ToString();
    }
}
