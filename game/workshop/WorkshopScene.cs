namespace FumbleStar;

/// <summary>
/// The scene "workshop" demonstrates most features of the engine: animated players, a ragdoll (press F), a bouncing ball, text, a list to
/// scroll, buttons, a piece to drag, particles and sounds.
/// </summary>
public static class WorkshopScene
{
    private const float PanelWidth = 560;

    public static void Build(Scene scene)
    {
        FlatCamera.Add("#62b8f5", y: -0.4f, reach: 4);
        var ground = new TrainingGround();
        new SceneObject("Faces").AddComponent<ExpressionController>();
        TrainingScene.AddGrass();

        var teams = ItemCollection.Instance.OfflineTeams;
        foreach (var team in teams.Take(2)) team.AssignItems();
        AddRunner(teams[0], -5.6f, flip: false, 1);
        AddRunner(teams[1], -2.9f, flip: true, 2);

        var faller = ground.AddPlayer(0.6f, player: teams[0].players[1]);
        var figure = faller.GetComponent<PlayerCharacterSpriteController>()!;
        figure.player = teams[0].players[1];
        figure.Wear(teams[0], alternateKit: true);
        faller.preventAttachmentCollection = true; // so that the ball bounces instead of being caught
        ground.AddBall(-1.2f, 2);
        var show = new SceneObject("Show").AddComponent<WorkshopShow>(show => (show.Faller, show.Ball) = (faller, ground.Match.ball!));

        Write("TOUCHDOWN!", 2.5f, 0.8f, FontStyle.Sport, GreatLetters, "#ffc531").Transform.Rotation = Angles.AroundZ(5);
        Write("Every letter is a skeleton, followed by a pen.", 1.5f, 0.24f, FontStyle.Text, TextStyle.Plain, "#1d2233");
        Write("Small print stays readable.", 1.1f, 0.13f, FontStyle.Small, TextStyle.Plain, "#1d2233");
        AddPanel(show);
    }

    private static readonly TextStyle GreatLetters = new()
    {
        Outline = 0.1f, OutlineColor = Palette.Ink, UnderlayColor = Palette.Ink, UnderlayOffset = new Vector2(0, -0.05f),
    };

    private static TextRenderer Write(string text, float y, float size, FontStyle letters, TextStyle style, string color) =>
        new SceneObject(text).At(-2.4f, y).AddComponent<TextRenderer>(renderer =>
        {
            (renderer.Text, renderer.Size, renderer.FontStyle, renderer.TextStyle) = (text, size, letters, style);
            renderer.Color = Color.Html(color);
        });

    /// <summary>Adds a player without physics, who runs on the spot.</summary>
    private static void AddRunner(Team team, float x, bool flip, int number)
    {
        var runner = new SceneObject("Runner").At(x, MatchField.GroundHeight);
        var figure = PlayerCharacterSpriteController.AddTo(runner);
        (figure.player, figure.SortingOrderOffset, figure.puppet.Flip) = (team.players[0], number * CharacterRig.Height, flip);
        figure.Wear(team, alternateKit: false);
        runner.AddComponent<Animator>(animator =>
        {
            animator.OverrideClip("Init", AnimationClips.Find("Running"));
            animator.Machine = StateMachine.Load("states");
        });
    }

    private static void AddPanel(WorkshopShow show)
    {
        var canvas = Canvas.Create("Panel");
        var panel = Widgets.Panel(canvas.Transform).Sized(PanelWidth, 984).Pinned(Anchors.Right, 48);
        var rows = new SceneObject("Rows", panel.Transform).AddComponent<VerticalLayout>().FillingParent(new Padding(32));
        (rows.Spacing, rows.ControlWidth, rows.ControlHeight, rows.ChildAlignment) = (16, false, false, Anchors.Top);

        Widgets.Button(rows.Transform, "FALL", ButtonKind.Danger).Clicked.Add(show.Fall);
        Widgets.Button(rows.Transform, "BANG").Clicked.Add(show.Bang);
        Widgets.Button(rows.Transform, "WHISTLE", ButtonKind.Primary).Clicked.Add(show.Whistle);

        var list = Widgets.ScrollList(rows.Transform).Sized(PanelWidth - 64, 260);
        foreach (var team in ItemCollection.Instance.OfflineTeams.Take(12))
        {
            var row = Widgets.Well(list.Content);
            row.Object.AddComponent<LayoutElement>().PreferredHeight = 64;
            Widgets.Caption(row.Transform, team.FullName(), 24).FillingParent(new Padding(20, 0));
        }

        var table = Widgets.Well(rows.Transform).Sized(PanelWidth - 64, 240);
        Widgets.Icon(table.Transform, "icon-ball", 112).Pinned(Anchors.Center).Object.AddComponent<DraggedPiece>();
    }
}

/// <summary>Actions for the keys and buttons of the workshop.</summary>
public sealed class WorkshopShow : Component
{
    private const float DropHeight = 2.5f;
    private const float DropEvery = 4;

    public PlayerController Faller = null!;
    public Ball Ball = null!;

    private float sinceDrop;

    protected override void OnFrame()
    {
        if (World.Input[Key.F].Pressed) Fall();
        sinceDrop += Clock.Delta;
        if (sinceDrop < DropEvery) return;
        sinceDrop = 0;
        Ball.rb.Position = Ball.rb.Position with { Y = DropHeight };
        (Ball.rb.Velocity, Ball.rb.AngularVelocity) = (Vector3.Zero, World.CosmeticRandom.Range(-400f, 400f));
    }

    /// <summary>Knocks the player over with a random force, and lets the player stand up again.</summary>
    public void Fall()
    {
        Faller.Ragdoll(false);
        var push = new Vector3(World.CosmeticRandom.Range(-5f, -2f), World.CosmeticRandom.Range(1f, 4f), 0);
        Faller.ragdollHelper.Hit(push, Faller.bones.neck.Position);
        Faller.StandUp(1.2f);
    }

    public void Bang()
    {
        var place = new SceneObject("Bang").At(0.6f, -0.5f);
        ParticleEffect.Load("Explosion").AddTo(place, order: 100);
        place.Destroy(3);
    }

    public void Whistle() => World.Mixer.Play(Resources.Sound("SFXMatchStart"), World.Mixer.Effects);
}

/// <summary>A piece that can be dragged with the mouse or a finger.</summary>
public sealed class DraggedPiece : Component, IDraggable
{
    public void OnBeginDrag(Pointer pointer) => Transform.LocalScale = new Vector3(1.15f);
    public void OnDrag(Pointer pointer) => Transform.Position = pointer.WorldPositionOn((RectTransform)Transform.Parent!);
    public void OnEndDrag(Pointer pointer) => Transform.LocalScale = Vector3.One;
}
