using System.Numerics;

namespace Engine;

/// <summary>Shows the chosen option. A click opens a list of all options.</summary>
public sealed class Dropdown : Control, IClickable
{
    private const float MostVisibleOptions = 6.5f;

    private int value;
    private SceneObject? list;

    /// <summary>Label that shows the chosen option.</summary>
    public Label Label { get; set; } = null!;

    /// <summary>
    /// Creates the scroll view for the list of options, as a child of the given transform. Its contents need a <see cref="StackLayout"/>.
    /// </summary>
    public Func<Transform, ScrollView> MakeList { get; set; } = null!;

    /// <summary>Creates the list entry for an option, as a child of the given transform.</summary>
    public Func<Transform, string, Toggle> MakeOption { get; set; } = null!;

    public IReadOnlyList<string> Options { get; private set; } = [];

    /// <summary>Raised with the index of the chosen option.</summary>
    public Listeners<int> Changed { get; } = new();

    /// <summary>Index of the chosen option.</summary>
    public int Value
    {
        get => value;
        set
        {
            if (SetQuietly(value)) Changed.Invoke(this.value);
        }
    }

    public bool IsOpen => list.OrNull() is not null;

    public void SetOptions(IEnumerable<string> options)
    {
        Close();
        Options = [.. options];
        value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
        ShowValue();
    }

    /// <summary>Chooses an option without raising <see cref="Changed"/>. Returns false if it was chosen already.</summary>
    public bool SetQuietly(int wanted)
    {
        wanted = Math.Clamp(wanted, 0, Math.Max(0, Options.Count - 1));
        if (wanted == value) return false;
        value = wanted;
        ShowValue();
        return true;
    }

    private void ShowValue() => Label.Text = Options.Count > 0 ? Options[value] : "";

    protected override void OnDisable()
    {
        base.OnDisable();
        Close();
    }

    public void OnPointerClick(Pointer pointer)
    {
        if (IsUsable) Open();
    }

    public void Open()
    {
        if (IsOpen || Options.Count == 0 || Canvas.FindFor(Transform) is not { } canvas) return;

        // An invisible layer over the whole canvas, so that a click beside the list only closes it.
        var layer = list = new SceneObject($"{Object.Name} options", canvas.Transform);
        var rect = ((RectTransform)layer.Transform).FillingParent();
        layer.AddComponent<Image>().Color = Color.Clear;
        layer.AddComponent<Button>(button => button.IsSelectable = false).Clicked.Add(Close);
        layer.AddComponent<CancelHandler>().Dropdown = this;

        var scroll = MakeList(layer.Transform);
        Toggle? chosen = null;
        for (var i = 0; i < Options.Count; i++)
        {
            var number = i;
            var option = MakeOption(scroll.Content, Options[i]);
            option.SetWithoutNotify(i == value);
            option.Changed.Add(_ => Choose(number));
            if (i == value) chosen = option;
        }
        PlaceList(scroll, rect);
        chosen!.Select();
        scroll.Reveal(chosen.RectTransform, atOnce: true);
    }

    /// <summary>Places the list below the control. If it doesn't fit there, places it where there is more room.</summary>
    private void PlaceList(ScrollView scroll, RectTransform layer)
    {
        var shown = scroll.RectTransform;
        StackLayout.UpdateAll(World);
        Span<Vector3> corners = stackalloc Vector3[4];
        RectTransform.GetWorldCorners(corners);
        var (lower, upper) = (layer.FromWorld(corners[0]), layer.FromWorld(corners[2]));
        var edges = shown.Size.Y - scroll.Viewport.Size.Y;
        var options = scroll.Content.Size.Y;
        var wanted = edges + Math.Min(options, options / Options.Count * MostVisibleOptions);
        var (below, above) = (lower.Y - layer.Rect.Y, layer.Rect.Top - upper.Y);
        var upwards = below < wanted && above > below;
        shown.Anchored(Anchors.Center, by: upwards ? Anchors.LowerLeft : Anchors.UpperLeft);
        shown.SetSize(new Vector2(upper.X - lower.X, Math.Min(wanted, Math.Max(above, below))));
        shown.LocalPosition = new Vector3(lower.X, upwards ? upper.Y : lower.Y, 0);
    }

    private void Choose(int number)
    {
        Close();
        Value = number;
    }

    public void Close()
    {
        if (!IsOpen) return;
        list!.Destroy();
        list = null;
        if (IsLive) Select();
    }

    /// <summary>Closes the list when the user presses the cancel key while an option is selected.</summary>
    private sealed class CancelHandler : Component, ICancelTarget
    {
        public Dropdown Dropdown = null!;
        public void OnCancel() => Dropdown.Close();
    }
}
