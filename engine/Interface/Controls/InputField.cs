using System.Numerics;

namespace Engine;

/// <summary>
/// A text field. A click starts editing. For several lines, it needs <see cref="TextContent.Lines"/> and a label that wraps.
/// </summary>
public sealed class InputField : Control, IClickable, IDraggable
{
    private const double BlinkSeconds = 0.5;
    private const float CaretWidth = 3;

    private readonly TextEdit edit = new();
    private string textBefore = "";
    private Image caret = null!;
    private readonly List<Image> selectionBars = []; // one for each line of the selected text
    private double lastChange;

    /// <summary>
    /// Label that shows the text. A long text scrolls within the label's parent, which should have a <see cref="RectMask"/>.
    /// </summary>
    public Label Label { get; set; } = null!;

    /// <summary>Shown while the field is empty.</summary>
    public Label? Hint { get; set; }

    public Color CaretColor { get; set; } = Color.White;
    public Color SelectionColor { get; set; } = new(0.25f, 0.45f, 0.78f);

    public TextContent Content { get => edit.Content; set => edit.Content = value; }

    /// <summary>Largest number of characters; 0 for <see cref="TextEdit.MostLetters"/>.</summary>
    public int Limit { get => edit.Limit; set => edit.Limit = value; }

    public string Text
    {
        get => edit.Text;
        set
        {
            if (value == edit.Text) return;
            edit.Set(value);
            if (!IsEditing) edit.MoveTo(0);
            Show();
            Changed.Invoke(edit.Text);
        }
    }

    /// <summary>Raised with the text after every change.</summary>
    public Listeners<string> Changed { get; } = new();

    /// <summary>Raised when the user types or pastes a letter or digit that the <see cref="Content"/> doesn't allow.</summary>
    public Listeners Refused { get; } = new();

    /// <summary>Raised with the text when editing ends, for whatever reason.</summary>
    public Listeners<string> Ended { get; } = new();

    /// <summary>Raised with the text when the enter key ends editing, before <see cref="Ended"/>.</summary>
    public Listeners<string> Submitted { get; } = new();

    public bool IsEditing => ReferenceEquals(World.Interface.EditedField, this);

    private protected override bool ShowsSelection => IsEditing || base.ShowsSelection;

    protected override void OnWake()
    {
        TakesQuickPresses = true; // a quick click that selects a text field does no harm
        caret = CreateBar("Caret");
        Label.Horizontal = HorizontalAlignment.Left;
        Show();
    }

    private Image CreateBar(string name)
    {
        var bar = new SceneObject(name, Label.Transform.Parent).AddComponent<Image>(image => image.CatchesPointers = false);
        bar.Anchored(Anchors.Left, by: Anchors.Left);
        return bar;
    }

    protected override void OnDisable()
    {
        EndEditing();
        base.OnDisable();
    }

    public void BeginEditing()
    {
        if (IsEditing || !IsUsable) return;
        Select();
        textBefore = edit.Text;
        World.Interface.EditedField = this;
        if (HasLines) edit.MoveTo(edit.Text.Length);
        else edit.SelectAll();
        Show();
    }

    /// <summary>
    /// Starts editing a selected field of several lines when the user types. A single line must be clicked first, so that no accidental key
    /// replaces a name.
    /// </summary>
    internal void BeginEditingWith(in InputEvent input)
    {
        if (HasLines && input.Kind == InputKind.Text && input.Character > ' ') BeginEditing();
    }

    private bool HasLines => Content == TextContent.Lines;

    public void EndEditing()
    {
        if (!IsEditing) return;
        World.Interface.EditedField = null;
        edit.MoveTo(0);
        Show();
        Ended.Invoke(edit.Text);
    }

    // --- Pointers ---

    public void OnPointerClick(Pointer pointer)
    {
        if (!IsUsable) return;
        if (!IsEditing) BeginEditing();
        else if (pointer.ClickCount == 2) edit.SelectWordAt(CaretPositionAt(pointer));
        else if (pointer.ClickCount > 2) edit.SelectAll();
        Show();
    }

    public override void OnPointerDown(Pointer pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsEditing) return;
        edit.MoveTo(CaretPositionAt(pointer), World.Input[Key.LeftShift].Down);
        Show();
    }

    public bool AcceptsDrag(Pointer pointer) => IsEditing;
    public bool FollowsPointer => false;
    public void OnBeginDrag(Pointer pointer) { }
    public void OnEndDrag(Pointer pointer) { }

    public void OnDrag(Pointer pointer)
    {
        if (!IsEditing) return;
        edit.MoveTo(CaretPositionAt(pointer), selecting: true);
        Show();
    }

    public override void OnSelectionChanged(bool selected)
    {
        base.OnSelectionChanged(selected);
        if (!selected) EndEditing();
    }

    /// <summary>Returns the caret position that is nearest to a pointer.</summary>
    private int CaretPositionAt(Pointer pointer) =>
        CaretPositionAt(pointer.PositionOn(Label.RectTransform) - new Vector2(0, Label.Size / 2));

    /// <param name="place">A point on a baseline. The nearest line is chosen first, then the nearest caret position in it.</param>
    private int CaretPositionAt(Vector2 place) => Enumerable.Range(0, edit.Text.Length + 1).MinBy(letter =>
    {
        var distance = Vector2.Abs(Label.CaretAt(letter) - place);
        return (MathF.Round(distance.Y), distance.X);
    });

    private float LineHeight => Label.Size * Label.LineHeight;

    private void MoveByLine(int direction, bool selecting)
    {
        var place = Label.CaretAt(edit.Caret) - new Vector2(0, direction * LineHeight);
        edit.MoveTo(CaretPositionAt(place), selecting);
    }

    // --- Keys ---

    /// <summary>Handles keys and typed characters while the field is being edited.</summary>
    internal void Handle(in InputEvent input)
    {
        var before = edit.Text;
        if (input.Kind == InputKind.Text)
        {
            if (input.Character <= char.MaxValue) Write([(char)input.Character]);
        }
        else if (input.Value > 0) Press(input);
        Show();
        if (edit.Text != before) Changed.Invoke(edit.Text);
    }

    private void Write(ReadOnlySpan<char> letters)
    {
        if (!edit.Write(letters)) Refused.Invoke();
    }

    private void Press(in InputEvent input)
    {
        var (selecting, command) = (input.HasShift, input.IsShortcut);
        switch (input.Key)
        {
            case Key.Left: edit.Step(-1, selecting); break;
            case Key.Right: edit.Step(1, selecting); break;
            case Key.Up when HasLines: MoveByLine(-1, selecting); break;
            case Key.Down when HasLines: MoveByLine(1, selecting); break;
            case Key.Enter or Key.NumpadEnter when HasLines: edit.Write("\n"); break;
            case Key.Home or Key.Up: edit.MoveTo(0, selecting); break;
            case Key.End or Key.Down: edit.MoveTo(edit.Text.Length, selecting); break;
            case Key.Backspace: edit.Erase(-1); break;
            case Key.Delete: edit.Erase(1); break;
            // Keys are named as on an American keyboard. French keyboards have their A at the place of the Q.
            case Key.A or Key.Q when command: edit.SelectAll(); break;
            case Key.C when command: Copy(); break;
            case Key.X when command:
                Copy();
                edit.Erase();
                break;
            case Key.V when command: Write(World.Interface.Clipboard.Text); break;
            case Key.Enter or Key.NumpadEnter when input.Kind != InputKind.KeyRepeat:
                Submitted.Invoke(edit.Text);
                EndEditing();
                break;
            case Key.Tab: EditNextField(); break;
            case Key.Escape:
                // Escape restores the old text of a single line. Several lines are kept, because the user could lose too much work.
                if (!HasLines) edit.Set(textBefore);
                EndEditing();
                break;
        }
    }

    /// <summary>Ends editing this field, and begins with the next one on the screen if there is one.</summary>
    private void EditNextField()
    {
        var fields = World.Interface.Controls.OfType<InputField>().Where(static control => control.IsUsable).ToList();
        EndEditing();
        fields.ElementAtOrDefault(fields.IndexOf(this) + 1)?.BeginEditing();
    }

    private void Copy()
    {
        if (edit.Selection is { Length: > 0 } selected) World.Interface.Clipboard.Text = selected;
    }

    // --- Display ---

    private void Show()
    {
        if (!Woken) return;
        lastChange = World.Clock.RealTime;
        ShowState();
        Label.Text = edit.Text;
        Hint?.Object.SetActive(edit.Text.Length == 0);
        if (HasLines) ScrollVertically();
        else ScrollHorizontally();
        ShowSelected();
        PlaceBar(caret, Label.CaretAt(edit.Caret), CaretWidth, CaretColor);
        caret.Object.SetActive(IsEditing);
    }

    private void ShowSelected()
    {
        var line = 0;
        if (IsEditing)
            for (int start = edit.SelectionStart, end; start < edit.SelectionEnd; start = end)
            {
                var from = Label.CaretAt(start);
                for (end = start + 1; end < edit.SelectionEnd && Label.CaretAt(end).Y == from.Y;) end++;
                // If the next character is on another line, the selection reaches to the edge of the label.
                var to = Label.CaretAt(end) is var next && next.Y == from.Y ? next.X : Label.RectTransform.Rect.Right;
                if (line == selectionBars.Count)
                {
                    selectionBars.Add(CreateBar("Selection"));
                    selectionBars[line].Transform.SetAsFirstSibling();
                }
                PlaceBar(selectionBars[line++], from, to - from.X, SelectionColor);
            }
        for (var i = 0; i < selectionBars.Count; i++) selectionBars[i].Object.SetActive(i < line);
    }

    /// <summary>Scrolls a text of several lines by whole lines, until the caret is visible.</summary>
    private void ScrollVertically()
    {
        var text = Label.RectTransform;
        var room = (int)(text.Size.Y / LineHeight);
        var line = (int)MathF.Round((Label.CaretAt(0).Y - Label.CaretAt(edit.Caret).Y) / LineHeight);
        var scrolledLines = (int)MathF.Round(text.AnchoredY / LineHeight);
        text.AnchoredY = Math.Clamp(scrolledLines, Math.Max(0, line - room + 1), line) * LineHeight;
    }

    /// <summary>Scrolls a single line until the caret is visible.</summary>
    private void ScrollHorizontally()
    {
        var text = Label.RectTransform;
        var room = text.Size.X - CaretWidth;
        var place = Label.CaretAt(edit.Caret).X - text.Rect.X;
        var scrolled = -text.AnchoredX;
        if (place - scrolled > room) scrolled = place - room;
        else if (place < scrolled) scrolled = place;
        scrolled = Math.Clamp(scrolled, 0, Math.Max(0, Label.MeasuredSize.X - room));
        text.AnchoredX = -scrolled;
    }

    /// <param name="place">Point on a baseline, at the left end of the bar.</param>
    private void PlaceBar(Image bar, Vector2 place, float width, Color color)
    {
        bar.Color = color;
        bar.RectTransform.SetSize(new Vector2(width, Label.Size * 1.6f));
        var y = HasLines ? place.Y + Label.Size / 2 : Label.RectTransform.Rect.Center.Y;
        bar.Transform.LocalPosition = Label.Transform.LocalPosition + new Vector3(place.X, y, 0);
    }

    protected override void OnLateFrame()
    {
        if (!IsEditing) return;
        var shown = (World.Clock.RealTime - lastChange) % (2 * BlinkSeconds) < BlinkSeconds;
        caret.Color = CaretColor.WithAlpha(shown ? CaretColor.A : 0);
    }
}
