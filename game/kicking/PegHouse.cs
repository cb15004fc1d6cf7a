namespace FumbleStar;

/// <summary>Pinball house with pegs and cups. All measures are pixels of its picture, from the upper left corner.</summary>
public sealed class PegHouse : Component
{
    private const float WorldUnit = 102.15f;
    private static readonly Vector2 Foot = new(400, 672);

    private const float PegRadius = 17, RowStep = 82, PegStep = 136, FirstRow = 180;
    private const float Wall = 60; // inner side of the left wall
    private const int Cups = 5;

    /// <summary>X of the first cup's centre; then Y of the cups' rim and floor, and Y below which a ball is caught.</summary>
    private const float FirstCup = 128, CupTop = 506, CupFloor = 646, CaughtAt = 560;

    private const int Order = SpriteLayerHelper.Shadows - 300, InFront = Ball.LooseOrder + 20;

    /// <summary>The left eave; the right one is its mirror image.</summary>
    private static readonly Vector2[] Eave = [new(14, 34), new(52, 15), new(130, 66), new(130, 98), new(92, 89), new(16, 66)];

    /// <summary>
    /// Pegs between the walls, row by row. Rows of three also have one in each wall. No gap is so small that a ball can get stuck.
    /// </summary>
    private static readonly int[] PegsInRow = [3, 4, 3, 4];

    private static readonly PhysicsMaterial smooth = new() { Friction = 0.05f, FrictionCombine = MaterialCombine.Minimum };

    /// <summary>Called when a cup has caught the ball, with its points and the position of its rim.</summary>
    public readonly Listeners<int, Vector3> Caught = new();

    private int touched; // pegs that the ball has touched since the kick

    internal void Build(int[] values)
    {
        AddPicture(Transform, "peg-house", Order);
        Solid("Eave", Eave);
        Solid("Eave", [.. Eave.Select(point => point with { X = 2 * Foot.X - point.X })]);
        Box("Wall", 8, 66, Wall, 672);
        Box("Wall", 2 * Foot.X - Wall, 66, 792, 672);
        Box("Floor", 8, CupFloor, 792, 674);
        for (var row = 0; row < PegsInRow.Length; row++) AddPegs(PegsInRow[row], FirstRow + row * RowStep);
        for (var cup = 0; cup < Cups; cup++) AddCup(FirstCup + cup * PegStep, values[cup]);
        for (var wall = 0; wall < Cups - 1; wall++) AddDivider(FirstCup + PegStep / 2 + wall * PegStep);
    }

    private static Vector3 At(float x, float y) => new Vector3(x - Foot.X, Foot.Y - y, 0) / WorldUnit;

    private SceneObject Part(string name, float x, float y)
    {
        var part = new SceneObject(name, Transform);
        part.Transform.LocalPosition = At(x, y);
        return part;
    }

    private static SpriteRenderer AddPicture(Transform place, string name, int order) =>
        place.Object.AddPicture(Resources.Sprite("Kicks", name), order);

    private void Solid(string name, Vector2[] outline)
    {
        var part = Part(name, Foot.X, Foot.Y);
        part.AddComponent<PolygonCollider>(shape => (shape.Points, shape.Material) = ([.. outline.Select(point => At(point.X, point.Y).AsVector2())], smooth));
        part.AddComponent<SoundsWhenHit>().Sound = "houseRoof";
    }

    private void Box(string name, float left, float top, float right, float bottom) => Solid(name, [new(left, top), new(right, top), new(right, bottom), new(left, bottom)]);

    private void AddPegs(int number, float y)
    {
        for (var peg = 0; peg < number; peg++) AddPeg(Foot.X + (peg - (number - 1) / 2f) * PegStep, y);
        if (number % 2 == 0) return;
        AddPeg(Wall, y);
        AddPeg(2 * Foot.X - Wall, y);
    }

    private void AddPeg(float x, float y)
    {
        var peg = Part("Peg", x, y);
        peg.AddComponent<CircleCollider>(circle => (circle.Radius, circle.Material) = (PegRadius / WorldUnit, smooth));
        var picture = AddPicture(new SceneObject("Picture", peg.Transform).Transform, "peg", Order + 1);
        peg.AddComponent<Peg>(component => component.Picture = picture).Touched.Add(PlayNext);
    }

    private void AddDivider(float x)
    {
        var wall = Part("Divider", x, 574);
        AddPicture(wall.Transform, "peg-wall", InFront + 1);
        wall.AddComponent<CapsuleCollider>(capsule => (capsule.Radius, capsule.Height, capsule.Material) = (8 / WorldUnit, 148 / WorldUnit, smooth));
    }

    private void AddCup(float x, int value)
    {
        var cup = Part("Cup", x, CupFloor - 4);
        var picture = AddPicture(cup.Transform, "cup", InFront);
        picture.Color = Color.Html(value switch { < 10 => "#c3d0e2", < 20 => "#4aa3ff", _ => "#ffc531" });
        var letters = Part("Value", x, 598);
        letters.AddComponent<TextRenderer>(text =>
            (text.Text, text.Size, text.LetterStyle, text.TextStyle, text.Color, text.SortingOrder) = (value.ToString(), 0.4f, LetterStyle.Sport, HouseLetters.OnButton, HouseColors.Letters, InFront + 2));
        var mouth = Part("Mouth", x, (CaughtAt + CupFloor) / 2);
        mouth.AddComponent<BoxCollider>(box => (box.Size, box.IsTrigger) = (new Vector2(100, CupFloor - CaughtAt) / WorldUnit, true));
        mouth.AddComponent<CupMouth>().Entered.Add(() => Catch(cup, value));
    }

    private void Catch(SceneObject cup, int value)
    {
        cup.World.Tweens.Value(cup, 0, 0.25f, 0.4f, more => cup.Transform.LocalScale = new Vector3(1 + more, 1 - more, 1)).Ease(Curve.Punch);
        Caught.Invoke(value, cup.Transform.Position + new Vector3(0, CupFloor - CupTop, 0) / WorldUnit);
    }

    // --- The tune of the pegs ---

    public void BeginTune() => touched = 0;

    private void PlayNext()
    {
        const int again = 4; // first note of the part that repeats
        var notes = Resources.Sounds("pegHit");
        var note = touched < notes.Count ? touched : again + (touched - notes.Count) % (notes.Count - again);
        touched++;
        SoundController.instance?.PlayInPool(notes[note], 1);
    }

    /// <summary>Pushes a stuck ball in a random direction.</summary>
    public void Nudge(RigidBody ball)
    {
        ball.Velocity += new Vector3(World.Chance.Range(-2f, 2f), World.Chance.Range(2f, 3f), 0);
        LevelController.instance?.Shake(0.06f);
    }

    private sealed class SoundsWhenHit : Component
    {
        private const float Quietest = 2;

        public string Sound = "";

        protected override void OnContactBegin(Contact contact)
        {
            if (contact.RelativeVelocity.Length() > Quietest) SoundController.instance?.PlayOneShot(Resources.Sounds(Sound), varyPitch: true, 1);
        }
    }

    private sealed class CupMouth : Component
    {
        public readonly Listeners Entered = new();

        protected override void OnTriggerBegin(Collider other)
        {
            if (other.Body?.Object.Tag == "Ball") Entered.Invoke();
        }
    }
}

/// <summary>Peg that lights up for a moment when the ball touches it.</summary>
public sealed class Peg : Component
{
    private const float LitTime = 0.5f;

    public readonly Listeners Touched = new();

    internal SpriteRenderer Picture = null!;
    private Routine? shining;

    protected override void OnContactBegin(Contact contact)
    {
        if (contact.Other.Object.Tag != "Ball") return;
        Touched.Invoke();
        RestartRoutine(ref shining, Shine());
    }

    private IEnumerator<Wait> Shine()
    {
        Picture.Sprite = Resources.Sprite("Kicks", "peg-lit");
        World.Tweens.Swell(Picture.Transform, 0.5f, LitTime);
        yield return Wait.Seconds(LitTime);
        Picture.Sprite = Resources.Sprite("Kicks", "peg");
    }
}
