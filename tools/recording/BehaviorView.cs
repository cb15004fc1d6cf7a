namespace Tools;

/// <summary>
/// Overlay for developers in a match. Shows the active behaviour-tree tasks above each character. Above the field, it shows the settings of
/// the opponent's AI director and the latest changes of roles. Reloads behaviour trees whose files have changed.
/// </summary>
public sealed class BehaviorView : Component
{
    private const float ReloadInterval = 0.5f; // seconds between two searches for changed behaviour trees
    private const int Order = 4500, Remembered = 4;

    private static readonly Vector3 OverHead = new(0, 2.5f, 0), OverField = new(0, 3.9f, 0);
    private static readonly TextStyle Letters = new() { Outline = 0.25f, OutlineColor = Color.Html("#12233c") };

    private readonly List<CharacterLabels> labels = [];
    private readonly List<(string Speaker, string Words)> roleChanges = [];
    private float untilReload;
    private TextRenderer directorText = null!;
    private (int Level, Mentality Mentality, PlayStyle Style) directorSettings;

    public static void Open()
    {
        var view = new SceneObject("Thoughts");
        view.KeepAcrossScenes();
        view.AddComponent<BehaviorView>();
    }

    protected override void OnWake()
    {
        directorText = Write(Transform, 0.2f, default);
        Subscribe(ControlledBehaviourController.OnDifficultyChanged, Note);
        Subscribe(ControlledBehaviourController.OnMentalityChanged, Note);
        Subscribe(ControlledBehaviourController.OnPlayStyleChanged, Note);
        Subscribe(PlayerBehavior.OnRoleChanged, Note);
    }

    private void Note(int level) => directorSettings.Level = level;
    private void Note(Mentality mentality) => directorSettings.Mentality = mentality;
    private void Note(PlayStyle style) => directorSettings.Style = style;

    /// <summary>Stores a character's change of role, to show it. Replaces the character's previous change.</summary>
    private void Note(PlayerBehavior.RoleChangedEvent now)
    {
        var player = now.Position == PlayerPosition.Unassigned ? $"{now.Index}" : $"{now.Position}";
        var line = (Speaker: $"team {(now.Team2 ? 2 : 1)}, {player}", Words: now.Action);
        if (now.Action == "" || roleChanges.Contains(line)) return;
        roleChanges.RemoveAll(old => old.Speaker == line.Speaker);
        roleChanges.Add(line);
        if (roleChanges.Count > Remembered) roleChanges.RemoveAt(0);
    }

    protected override void OnFrame()
    {
        if ((untilReload -= Clock.RealDelta) > 0) return;
        untilReload = ReloadInterval;
        TreeAsset.ReloadChanged();
    }

    protected override void OnLateFrame()
    {
        var shown = 0;
        if (LevelController.instance is { } match)
            foreach (var character in match.AllCharacters)
            {
                if (shown == labels.Count) labels.Add(new CharacterLabels(Transform));
                labels[shown++].Show(character);
            }
        directorText.Text = shown > 0 ? string.Join('\n', Headlines) : "";
        for (; shown < labels.Count; shown++) labels[shown].Hide();
        var cameraX = LevelController.instance?.cameraFollow?.cam.Transform.Position.X ?? 0;
        directorText.Transform.Parent!.Position = OverField with { X = cameraX };
    }

    private IEnumerable<string> Headlines =>
        roleChanges.Select(static line => $"{line.Speaker}: {line.Words}")
            .Prepend(ControlledBehaviourController.instance is null
                ? ""
                : $"opponent: level {directorSettings.Level}, {directorSettings.Mentality}, {directorSettings.Style}");

    private static TextRenderer Write(Transform parent, float size, Vector3 offset)
    {
        var holder = new SceneObject("Thought", parent);
        var line = new SceneObject("Line", holder.Transform);
        line.Transform.LocalPosition = offset;
        return line.AddComponent<TextRenderer>(line => (line.Size, line.SortingOrder, line.TextStyle) = (size, Order, Letters));
    }

    /// <summary>Labels above a character: its index in the team, and the titles of its active tasks.</summary>
    private sealed class CharacterLabels(Transform parent)
    {
        private readonly TextRenderer index = Write(parent, 0.2f, new Vector3(0, 0.4f, 0)), text = Write(parent, 0.16f, default);
        private readonly List<BehaviorTask> active = [];

        public void Show(PlayerController character)
        {
            if (character.behavior is not { } behavior) return;
            behavior.indexLabel = index;
            behavior.UpdateIndexLabel();
            active.Clear();
            if (behavior.behaviorTree.ActiveAndEnabled) behavior.behaviorTree.CollectActive(active);
            text.Text = character.isUserControlling ? "(you)" : string.Join('\n', active.Select(task => task.Title));
            index.Color = text.Color = Color.Html(character.isPlayer1 ? "#ffe08a" : "#bfeaff");
            foreach (var line in (ReadOnlySpan<TextRenderer>)[index, text])
                line.Transform.Parent!.Position = character.anchorRigidbody.Transform.Position + OverHead;
        }

        public void Hide() => index.Text = text.Text = "";
    }
}
