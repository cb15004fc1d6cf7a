using System.Numerics;

namespace Engine;

/// <summary>
/// Emits, moves and draws particles as its layer defines. Play and Stop also control the particle systems of child objects.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>The longest simulation step in seconds. Longer frames are divided, so that paths don't depend on the frame rate.</summary>
    private const float LongestStep = 1 / 50f;

    private Particle[] particles = new Particle[16];
    private int count;
    private float time;
    private float pendingParticles;
    private int nextBurst;
    private Vector3 source;
    private Vector3 sourceVelocity;

    public ParticleLayer Layer { get; set; } = null!;

    /// <summary>
    /// True to emit particles until <see cref="Stop"/> is called. False to stop after the last particle that the layer defines.
    /// </summary>
    public bool Loops { get; set; }

    public bool PlayOnEnable { get; set; } = true;

    /// <summary>
    /// True to destroy the object when this system and those on child objects have stopped and all particles have disappeared.
    /// </summary>
    public bool DestroyWhenOver { get; set; }

    /// <summary>True to continue while the game is paused.</summary>
    public bool RealTime { get; set; }

    /// <summary>False to emit no new particles. Existing ones continue.</summary>
    public bool Emitting { get; set; } = true;

    /// <summary>Particles emitted per second; null for the rate of the <see cref="Layer"/>.</summary>
    public float? Rate { get; set; }

    /// <summary>Colours for the particles, chosen at random; null for those of the <see cref="Layer"/>.</summary>
    public IReadOnlyList<Color>? StartColors { get; set; }

    /// <summary>Pictures for the particles; null for those of the <see cref="Layer"/>.</summary>
    public IReadOnlyList<Sprite>? Pictures { get; set; }

    /// <summary>True from Play until Stop, or until the last particle has been emitted.</summary>
    public bool Playing { get; private set; }

    public int ParticleCount => count;

    private bool IsOver => count == 0 && !Playing;

    public void Play(bool withChildren = true)
    {
        Playing = true;
        time = pendingParticles = 0;
        nextBurst = 0;
        // Keeps the particles of the last run where they are, even if the source has moved since.
        DetachFromSource();
        source = Transform.Position;
        sourceVelocity = Vector3.Zero;
        if (!withChildren) return;
        foreach (var child in Transform.Children) child.Object.GetComponent<ParticleSystem>()?.Play();
    }

    /// <summary>Emits no more particles. Existing ones continue.</summary>
    public void Stop(bool withChildren = true)
    {
        Playing = false;
        if (!withChildren) return;
        foreach (var child in Transform.Children) child.Object.GetComponent<ParticleSystem>()?.Stop();
    }

    public void Clear() => count = 0;

    /// <summary>
    /// Sets the colours of this system and of those on child objects, if their <see cref="ParticleLayer.ColorKey"/> is the given word.
    /// </summary>
    public void SetColors(string word, IReadOnlyList<Color> colors)
    {
        if (Layer.ColorKey == word) StartColors = colors;
        foreach (var child in Transform.Children) child.Object.GetComponent<ParticleSystem>()?.SetColors(word, colors);
    }

    /// <summary>Emits a number of particles at once.</summary>
    public void Emit(int particles)
    {
        for (var i = 0; i < particles; i++) EmitOne(i, particles, 0, Transform.Position);
    }

    /// <summary>Simulates a number of seconds at once, for example to start with rain that is already falling.</summary>
    public void Advance(float seconds)
    {
        for (var left = seconds; left > 0; left -= LongestStep) Step(MathF.Min(left, LongestStep));
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable) Play(withChildren: false);
    }

    protected override void OnDisable()
    {
        Stop(withChildren: false);
        Clear();
    }

    protected override void OnLateFrame()
    {
        var seconds = RealTime ? Clock.RealDelta : Clock.Delta;
        if (seconds > 0)
        {
            var place = Transform.Position;
            sourceVelocity = (place - source) / seconds;
            Advance(seconds);
            source = place;
        }
        if (DestroyWhenOver && IsAllOver()) Object.Destroy();
    }

    private bool IsAllOver()
    {
        if (!IsOver) return false;
        foreach (var child in Transform.Children)
            if (child.Object.GetComponent<ParticleSystem>() is { IsOver: false }) return false;
        return true;
    }

    private void Step(float seconds)
    {
        for (var i = 0; i < count; i++)
        {
            particles[i].Move(Layer, seconds);
            if (particles[i].Age < particles[i].Life) continue;
            // Removes dead particles without changing the order of the others, because later particles are drawn over earlier ones.
            RemoveDead(i, seconds);
            break;
        }
        source += sourceVelocity * seconds;
        if (Playing) EmitDue(seconds);
    }

    private void RemoveDead(int from, float seconds)
    {
        var kept = from;
        for (var i = from + 1; i < count; i++)
        {
            particles[i].Move(Layer, seconds);
            if (particles[i].Age < particles[i].Life) particles[kept++] = particles[i];
        }
        count = kept;
    }

    // --- Emitting ---

    private void EmitDue(float seconds)
    {
        time += seconds;
        for (; nextBurst < Layer.Bursts.Length && Layer.Bursts[nextBurst].Time <= time; nextBurst++)
        {
            var (at, number) = Layer.Bursts[nextBurst];
            if (!Emitting) continue;
            for (var i = 0; i < number; i++) EmitOne(i, number, time - at, source);
        }

        var rate = Rate ?? Layer.Rate;
        if (rate > 0 && Emitting && time > Layer.Delay && time <= Layer.Delay + Layer.Duration)
        {
            pendingParticles += rate * seconds;
            for (; pendingParticles >= 1; pendingParticles--)
            {
                // Emits each particle at a random time within the step, at the place where the source was at that time. So a fast source
                // leaves an even trail.
                var age = World.CosmeticRandom.Value * seconds;
                EmitOne(0, 1, age, source - sourceVelocity * age);
            }
        }
        if (!Loops && nextBurst == Layer.Bursts.Length && (rate == 0 || time > Layer.Delay + Layer.Duration)) Playing = false;
    }

    private void EmitOne(int number, int of, float age, Vector3 from)
    {
        if (count == particles.Length) Array.Resize(ref particles, count * 2);
        var random = World.CosmeticRandom;
        var place = Layer.IsEven ? (number + 0.5f) / of : random.Value;
        var angle = (Layer.StartDirection + (place - 0.5f) * Layer.FanAngle) * Angles.ToRadians;
        var offset = new Vector2(Layer.IsEven ? place * 2 - 1 : random.Range(-1f, 1f), random.Range(-1f, 1f)) * Layer.StartHalfSize;
        var particle = new Particle
        {
            Life = Layer.Life.Pick(random),
            Origin = Layer.StaysBehind ? from : null,
            Position = Layer.StartCenter + offset,
            Velocity = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Layer.Speed.Pick(random),
            Size = Layer.Size.Pick(random),
            Angle = random.Range(-0.5f, 0.5f) * Layer.StartAngleRange,
            Spin = random.Range(-1f, 1f) * Layer.SpinSpeed,
            Phase = random.Value * MathF.Tau,
            PictureChoice = random.Value,
            ColorChoice = random.Value,
        };
        if (Layer.IsMirroredRandomly && random.NextBool(0.5f))
        {
            particle.Velocity.X = -particle.Velocity.X;
            particle.Position.X = -particle.Position.X;
        }
        particle.Velocity += new Vector2(sourceVelocity.X, sourceVelocity.Y) * Layer.InheritedVelocity;
        if (age > 0) particle.Move(Layer, age);
        particles[count++] = particle;
    }

    private void DetachFromSource()
    {
        for (var i = 0; i < count; i++) particles[i].Origin ??= source;
    }

    // --- Drawing ---

    public override void Draw(DrawList list, Camera camera)
    {
        var pictures = Pictures ?? Layer.Pictures;
        if (pictures.Count == 0) return;
        var colors = StartColors ?? Layer.Colors;
        var toWorld = Transform.ToWorld;
        // Particles that stay behind aren't rotated with their source.
        if (Layer.StaysBehind) toWorld = Matrix4x4.CreateScale(Transform.WorldScale) with { Translation = toWorld.Translation };
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref particles[i];
            var share = particle.Age / particle.Life;
            var color = colors[Pick(particle.ColorChoice, colors.Count)];
            if (Layer.ColorOverLife is { } run) color *= run.Evaluate(share);
            color.A *= Layer.OpacityOverLife.Evaluate(share);
            if (color.A <= 0) continue;
            var (picture, place) = (pictures[PictureIndexOf(particle, share, pictures.Count)], ToWorld(particle, share, toWorld));
            if (Layer.Endless) place.M41 = DrawSecondCopy(list, camera, picture, place, color);
            list.Sprite(DrawOrder, picture, place, color, Material);
        }
    }

    /// <summary>
    /// Draws the second nearest copy of an endless particle, and returns the x position of the nearest one, which the caller draws. Endless
    /// particles repeat to the left and right, but only the two copies nearest to the camera can be in view.
    /// </summary>
    private float DrawSecondCopy(DrawList list, Camera camera, Sprite picture, Matrix4x4 place, Color color)
    {
        var (width, middle) = (2 * Layer.StartHalfSize.X, camera.Transform.Position.X);
        var nearest = place.M41 + MathF.Round((middle - place.M41) / width) * width;
        place.M41 = nearest + (nearest < middle ? width : -width);
        list.Sprite(DrawOrder, picture, place, color, Material);
        return nearest;
    }

    private int PictureIndexOf(in Particle particle, float share, int pictures)
    {
        if (Layer.Frames is not { } frames) return Pick(particle.PictureChoice, pictures);
        var picture = Math.Min(frames.Length, pictures) - 1;
        while (picture > 0 && share < frames[picture]) picture--;
        return picture;
    }

    private static int Pick(float choice, int count) => Math.Min((int)(choice * count), count - 1);

    private Matrix4x4 ToWorld(in Particle particle, float share, in Matrix4x4 systemToWorld)
    {
        var turn = Layer.DrawnDirection is { } align
            ? MathF.Atan2(particle.Velocity.Y, particle.Velocity.X) - align * Angles.ToRadians
            : -particle.Angle * Angles.ToRadians;
        var size = particle.Size * Layer.SizeOverLife.Evaluate(share);
        var height = size;
        if (Layer.FlipSpeed is { } flip)
        {
            // Flipping particles keep at least 30 % of their height, because a thinner outline would look dotted.
            var side = MathF.Cos(particle.Phase + flip * Angles.ToRadians * particle.Age);
            height *= MathF.CopySign(MathF.Max(0.3f, MathF.Abs(side)), side);
        }
        var (sin, cos) = MathF.SinCos(turn);
        var toWorld = new Matrix4x4(
            cos * size, sin * size, 0, 0,
            -sin * height, cos * height, 0, 0,
            0, 0, 1, 0,
            particle.Position.X, particle.Position.Y, 0, 1) * systemToWorld;
        if (particle.Origin is { } origin) toWorld.Translation += origin - systemToWorld.Translation;
        return toWorld;
    }
}
