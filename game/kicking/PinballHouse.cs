namespace FumbleStar;

/// <summary>Pinball house with pegs and cups. Its layout is in pixels of its sprite, from the upper left corner.</summary>
public sealed class PinballHouse : Component
{
    private const float WorldUnit = 102.15f;
    private static readonly Vector2 Origin = new(400, 672);

    private const float PegRadius = 17, RowStep = 82, PegStep = 136, FirstRow = 180;
    private const float InnerWall = 60; // x of the left wall's inner side
    private const int Cups = 5;

    /// <summary>
    /// FirstCup: x of the first cup's centre. CupTop, CupFloor: y of the cups' rims and floors. CaughtAt: y below which a ball is caught.
    /// </summary>
    private const float FirstCup = 128, CupTop = 506, CupFloor = 646, CaughtAt = 560;

    private const int Order = SpriteLayerHelper.Shadows - 300, FrontOrder = Ball.LooseOrder + 20;

    /// <summary>Outline of the roof's left eave. The right one is its mirror image.</summary>
    private static readonly Vector2[] EaveOutline = [new(14, 34), new(52, 15), new(130, 66), new(130, 98), new(92, 89), new(16, 66)];

    /// <summary>Number of pegs between the walls in each row, from the top. Rows of three also have a peg in each wall.</summary>
    private static readonly int[] PegsInRow = [3, 4, 3, 4];

    private static readonly PhysicsMaterial smoothMaterial = new() { Friction = 0.05f, FrictionCombine = MaterialCombine.Minimum };

    /// <summary>Raised when a cup has caught the ball. Arguments: the points of the cup, and the position of its rim.</summary>
    public readonly Listeners<int, Vector3> Caught = new();

    private int touchedPegs; // number of times that the ball has touched a peg since the kick

    internal void Build(int[] values)
    {
        AddPicture(Transform, "peg-house", Order);
        AddSolid("Eave", EaveOutline);
        AddSolid("Eave", [.. EaveOutline.Select(point => point with { X = 2 * Origin.X - point.X })]);
        AddBox("Wall", 8, 66, InnerWall, 672);
        AddBox("Wall", 2 * Origin.X - InnerWall, 66, 792, 672);
        AddBox("Floor", 8, CupFloor, 792, 674);
        for (var row = 0; row < PegsInRow.Length; row++) AddPegs(PegsInRow[row], FirstRow + row * RowStep);
        for (var cup = 0; cup < Cups; cup++) AddCup(FirstCup + cup * PegStep, values[cup]);
        for (var wall = 0; wall < Cups - 1; wall++) AddDivider(FirstCup + PegStep / 2 + wall * PegStep);
    }

    private static Vector3 ToLocalPosition(float x, float y) => new Vector3(x - Origin.X, Origin.Y - y, 0) / WorldUnit;

    private SceneObject AddPart(string name, float x, float y)
    {
        var part = new SceneObject(name, Transform);
        part.Transform.LocalPosition = ToLocalPosition(x, y);
        return part;
    }

    private static SpriteRenderer AddPicture(Transform place, string name, int order) =>
        place.Object.AddSprite(Resources.Sprite("Kicks", name), order);

    private void AddSolid(string name, Vector2[] outline)
    {
        var part = AddPart(name, Origin.X, Origin.Y);
        part.AddComponent<PolygonCollider>(shape =>
        {
            shape.Points = [.. outline.Select(point => ToLocalPosition(point.X, point.Y).AsVector2())];
            shape.Material = smoothMaterial;
        });
        part.AddComponent<HitSound>().Sound = "houseRoof";
    }

    private void AddBox(string name, float left, float top, float right, float bottom) =>
        AddSolid(name, [new(left, top), new(right, top), new(right, bottom), new(left, bottom)]);

    private void AddPegs(int number, float y)
    {
        for (var peg = 0; peg < number; peg++) AddPeg(Origin.X + (peg - (number - 1) / 2f) * PegStep, y);
        if (number % 2 == 0) return;
        AddPeg(InnerWall, y);
        AddPeg(2 * Origin.X - InnerWall, y);
    }

    private void AddPeg(float x, float y)
    {
        var peg = AddPart("Peg", x, y);
        peg.AddComponent<CircleCollider>(circle => (circle.Radius, circle.Material) = (PegRadius / WorldUnit, smoothMaterial));
        var picture = AddPicture(new SceneObject("Picture", peg.Transform).Transform, "peg", Order + 1);
        peg.AddComponent<Peg>(component => component.Picture = picture).Touched.Add(PlayNextNote);
    }

    private void AddDivider(float x)
    {
        var wall = AddPart("Divider", x, 574);
        AddPicture(wall.Transform, "peg-wall", FrontOrder + 1);
        wall.AddComponent<CapsuleCollider>(capsule =>
            (capsule.Radius, capsule.Height, capsule.Material) = (8 / WorldUnit, 148 / WorldUnit, smoothMaterial));
    }

    private void AddCup(float x, int value)
    {
        var cup = AddPart("Cup", x, CupFloor - 4);
        var picture = AddPicture(cup.Transform, "cup", FrontOrder);
        picture.Color = Color.Html(value switch { < 10 => "#c3d0e2", < 20 => "#4aa3ff", _ => "#ffc531" });
        var letters = AddPart("Value", x, 598);
        letters.AddComponent<TextRenderer>(text =>
        {
            (text.Text, text.Size, text.FontStyle) = (value.ToString(), 0.4f, FontStyle.Sport);
            (text.TextStyle, text.Color, text.SortingOrder) = (TextStyles.OnButton, Palette.Text, FrontOrder + 2);
        });
        var mouth = AddPart("Mouth", x, (CaughtAt + CupFloor) / 2);
        mouth.AddComponent<BoxCollider>(box => (box.Size, box.IsTrigger) = (new Vector2(100, CupFloor - CaughtAt) / WorldUnit, true));
        mouth.AddComponent<CupTrigger>().Entered.Add(() => CatchBall(cup, value));
    }

    private void CatchBall(SceneObject cup, int value)
    {
        cup.World.Tweens.Value(cup, 0, 0.25f, 0.4f, more => cup.Transform.LocalScale = new Vector3(1 + more, 1 - more, 1))
            .Ease(Curve.Punch);
        Caught.Invoke(value, cup.Transform.Position + new Vector3(0, CupFloor - CupTop, 0) / WorldUnit);
    }

    // --- The tune of the pegs ---

    public void BeginTune() => touchedPegs = 0;

    private void PlayNextNote()
    {
        const int firstRepeated = 4; // the pegs play a tune; after its last note, it repeats from the note with this index
        var notes = Resources.Sounds("pegHit");
        var note = touchedPegs < notes.Count ? touchedPegs : firstRepeated + (touchedPegs - notes.Count) % (notes.Count - firstRepeated);
        touchedPegs++;
        SoundController.instance?.PlayInPool(notes[note], 1);
    }

    /// <summary>Pushes a stuck ball upwards and to a random side.</summary>
    public void Nudge(RigidBody ball)
    {
        ball.Velocity += new Vector3(World.GameRandom.Range(-2f, 2f), World.GameRandom.Range(2f, 3f), 0);
        LevelController.instance?.Shake(0.06f);
    }

    private sealed class HitSound : Component
    {
        private const float LowestSpeed = 2;

        public string Sound = "";

        protected override void OnContactBegin(Contact contact)
        {
            if (contact.RelativeVelocity.Length() > LowestSpeed)
                SoundController.instance?.PlayOneShot(Resources.Sounds(Sound), varyPitch: true, 1);
        }
    }

    private sealed class CupTrigger : Component
    {
        private const float KeptSpeed = 0.3f; // share of its speed that the ball keeps, so that it doesn't bounce out of the cup

        public readonly Listeners Entered = new();

        protected override void OnTriggerBegin(Collider other)
        {
            if (other.Body is not { Object.Tag: "Ball" } ball) return;
            ball.Velocity *= KeptSpeed;
            Entered.Invoke();
        }
    }
}

/// <summary>Peg that lights up for a moment when the ball touches it.</summary>
public sealed class Peg : Component
{
    private const float LitTime = 0.5f;

    public readonly Listeners Touched = new();

    internal SpriteRenderer Picture = null!;
    private Routine? litRoutine;

    protected override void OnContactBegin(Contact contact)
    {
        if (contact.Other.Object.Tag != "Ball") return;
        Touched.Invoke();
        RestartRoutine(ref litRoutine, LightUp());
    }

    private IEnumerator<Wait> LightUp()
    {
        Picture.Sprite = Resources.Sprite("Kicks", "peg-lit");
        World.Tweens.Pulse(Picture.Transform, 0.5f, LitTime);
        yield return Wait.Seconds(LitTime);
        Picture.Sprite = Resources.Sprite("Kicks", "peg");
    }
}
