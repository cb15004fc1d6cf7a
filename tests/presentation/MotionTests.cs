using System.Numerics;
using Engine;
using FumbleStar;
using Orvane.UI;

namespace Tests;

/// <summary>Small components that move, colour or place their object.</summary>
public sealed class MotionTests : IDisposable
{
    private const double FrameTime = 1 / 60.0;

    private readonly World world = new();

    public void Dispose() => world.Dispose();

    private void AdvanceTime(double seconds)
    {
        for (var left = (int)Math.Round(seconds / FrameTime); left > 0; left--) world.RunFrame(FrameTime);
    }

    /// <summary>The shake also runs during a pause. A decreaseFactor of 2 halves its half second.</summary>
    [Fact]
    public void A_shaken_object_returns_to_its_place()
    {
        var thing = new SceneObject("Thing").At(3, 4);
        var shaker = thing.AddComponent<TransformShaker>(shaker =>
            (shaker.shakeDuration, shaker.shakeAmount, shaker.decreaseFactor) = (0.5f, 1, 2));
        world.Clock.SetScale(TimeReason.Pause, 0);
        shaker.shaking = true;
        AdvanceTime(0.2);
        Assert.NotEqual(new Vector3(3, 4, 0), thing.Transform.Position);
        AdvanceTime(0.1);
        Assert.Equal((false, new Vector3(3, 4, 0)), (shaker.shaking, thing.Transform.Position));
    }

    [Fact]
    public void An_object_in_random_motion_stays_near_its_place()
    {
        var home = new Vector3(3, 4, 0);
        var thing = new SceneObject("Thing").At(3, 4);
        thing.AddComponent<RandomMotion>(wander => (wander.amount, wander.motionTime) = (0.5f, 0.2f));
        var ways = new List<float>();
        for (var i = 0; i < 50; i++)
        {
            AdvanceTime(0.1);
            ways.Add(Vector3.Distance(home, thing.Transform.Position));
        }
        Assert.InRange(ways.Max(), 0.2f, 0.5f);
    }

    [Fact]
    public void An_arrow_bobs_while_it_is_enabled_and_returns_to_its_place()
    {
        var arrow = new SceneObject("Arrow").At(1, 2).AddComponent<MoveSinWave>(wave =>
            (wave.move, wave.height, wave.speed) = (true, 5, 2));
        var heights = new List<float>();
        for (var i = 0; i < 40; i++)
        {
            AdvanceTime(0.1);
            heights.Add(arrow.Transform.LocalPosition.Y);
        }
        Assert.Equal((-3, 7), (MathF.Round(heights.Min()), MathF.Round(heights.Max())));
        arrow.move = false;
        AdvanceTime(0.1);
        Assert.Equal(new Vector3(1, 2, 0), arrow.Transform.LocalPosition);
    }

    /// <summary>After 500 hours, a time in single precision would advance in steps of an eighth of a second.</summary>
    [Fact]
    public void An_arrow_still_bobs_smoothly_after_the_game_has_run_for_weeks()
    {
        const float weeks = 500 * 3600, frameTime = 0.1f;
        var clock = world.Clock;
        clock.SetScale(TimeReason.NormalSpeed, weeks / frameTime);
        clock.PhysicsStep = weeks; // a single physics step
        world.RunFrame(frameTime);
        clock.ClearScale(TimeReason.NormalSpeed);
        clock.PhysicsStep = Clock.DefaultPhysicsStep;
        Assert.InRange(clock.Time, weeks - 60, weeks + 60);

        const int height = 5, speed = 2;
        var arrow = new SceneObject("Arrow")
            .AddComponent<MoveSinWave>(wave => (wave.move, wave.height, wave.speed) = (true, height, speed));
        AdvanceTime(FrameTime);
        for (var (frame, last) = (0, arrow.Transform.LocalPosition.Y); frame < 60; frame++, last = arrow.Transform.LocalPosition.Y)
        {
            AdvanceTime(FrameTime);
            Assert.InRange(MathF.Abs(arrow.Transform.LocalPosition.Y - last), 0, height * speed * (float)FrameTime * 1.01f);
        }
    }

    [Fact]
    public void A_sprite_animator_loops_through_its_frames()
    {
        var animator = new SceneObject("Thing").AddComponent<SpriteAnimator>(animator =>
            (animator.frames, animator.framesPerSecond) = ([.. Enumerable.Repeat(Sprite.White, 4)], 10));
        var shown = new List<int>();
        for (var frame = 0; frame < 48; frame++)
        {
            world.RunFrame(FrameTime);
            if (shown.Count == 0 || shown[^1] != animator.index) shown.Add(animator.index);
        }
        Assert.Equal([0, 1, 2, 3, 0, 1, 2, 3, 0], shown);
    }

    /// <summary>Numbers are distances in drawing units; the last one is a time in seconds.</summary>
    [Theory]
    [InlineData("float", new[] { StadiumDrawing.UnitsPerWorldUnit, 2 }, 0, 1)]
    [InlineData("hop", new[] { StadiumDrawing.UnitsPerWorldUnit, 2 }, 0, 1)]
    // In drawings, y points down.
    [InlineData("go", new[] { 3 * StadiumDrawing.UnitsPerWorldUnit, StadiumDrawing.UnitsPerWorldUnit, 2 }, 3, -1)]
    public void Moving_parts_of_a_stadium_move_as_far_as_their_numbers_say(string move, float[] numbers, float x, float y)
    {
        var thing = new SceneObject("Thing").At(3, 4);
        thing.AddComponent<StadiumMotion>(motion => (motion.Move, motion.Numbers) = (move, numbers));
        var ways = new List<Vector3>();
        for (var frame = 0; frame < 120; frame++)
        {
            world.RunFrame(FrameTime);
            ways.Add(thing.Transform.Position - new Vector3(3, 4, 0));
        }
        Assert.True(Vector3.Distance(new Vector3(x, y, 0), ways.MaxBy(way => way.Length())) < 0.01f);
        Assert.InRange(ways.Min(way => way.Length()), 0, 0.05f);
    }

    [Fact]
    public void A_camera_shake_ends_where_it_began()
    {
        var shake = new SceneObject("Thing").At(3, 4).AddComponent<CameraShake>();
        shake.ShakeCamera(0.5f, 0.3f);
        AdvanceTime(0.2);
        Assert.NotEqual(new Vector3(3, 4, 0), shake.Transform.Position);
        AdvanceTime(0.2);
        Assert.Equal(new Vector3(3, 4, 0), shake.Transform.Position);
    }

    [Fact]
    public void A_spin_gets_slower_with_each_step()
    {
        var thing = new SceneObject("Thing");
        thing.AddComponent<TransformSpinController>(spinner => spinner.spinTransform = thing.Transform).Spin(10);
        var angles = new List<float>();
        for (var step = 0; step < 3; step++)
        {
            world.RunFrame(Clock.DefaultPhysicsStep);
            angles.Add(MathF.Round(thing.Transform.LocalEulerAngles.Z, 1));
        }
        Assert.Equal([10, 18, 24.4f], angles);
    }

    [Fact]
    public void A_timed_effect_restores_the_sprites_colour_and_a_fire_has_the_amount_that_was_set()
    {
        var thing = new SceneObject("Thing");
        var picture = thing.AddComponent<SpriteRenderer>(picture => (picture.Sprite, picture.Color) = (Sprite.White, new Color(1, 0, 0)));
        var shadow = new SceneObject("BlobShadow", thing.Transform).AddComponent<SpriteRenderer>();
        var effects = thing.AddComponent<SpriteEffects>();
        effects.currentEffect = SpriteEffect.Frozen;
        effects.SetEffect(SpriteEffect.Golden, duration: 0.5f); // only the last effect set in a frame counts
        AdvanceTime(0.1);
        Assert.Equal(SpriteEffect.Golden, picture.Material!.Effect);
        Assert.NotEqual(new Color(1, 0, 0), picture.Color);
        AdvanceTime(0.6);
        Assert.Equal((SpriteEffect.Frozen, new Color(1, 0, 0)), (picture.Material!.Effect, picture.Color));

        effects.currentEffect = SpriteEffect.Fire;
        AdvanceTime(0.1);
        var fire = picture.Material;
        effects.effectAmount = 0.4f;
        AdvanceTime(0.1);
        Assert.Same(fire, picture.Material);
        Assert.Equal(0.4f, fire!.Amount);
        Assert.Null(shadow.Material);
    }

    [Theory]
    [InlineData(2000, 1000, 7)] // 16:9 is nearer
    [InlineData(1500, 1000, 9)] // 4:3 is nearer
    public void Objects_take_the_place_saved_for_the_nearest_aspect_ratio(int width, int height, float place)
    {
        world.Screen = new Vector2(width, height);
        var thing = new SceneObject("Thing").AddComponent<AspectTransform>();
        var places = new[] { (AspectTransform.AspectTransformRatio._16_9, 7), (AspectTransform.AspectTransformRatio._4_3, 9) };
        foreach (var (ratio, x) in places)
        {
            thing.Transform.LocalPosition = new Vector3(x, 0, 0);
            thing.CurrentRatio = ratio;
            thing.SetTransformSettings();
        }
        new SceneObject("Manager").AddComponent<AspectTransformManager>();
        AdvanceTime(0.1);
        Assert.Equal(place, thing.Transform.LocalPosition.X);
    }

    [Fact]
    public void A_canvas_is_scaled_by_the_aspect_ratio_also_after_the_window_has_changed()
    {
        var (canvas, thing) = (Canvas.Create("Canvas"), new SceneObject("Thing"));
        canvas.Object.AddComponent<AspectRatioCanvasScaler>(scaler =>
        {
            (scaler.aspectRatioSplit, scaler.wideAspectCanvasScaleFactor, scaler.tallAspectCanvasScaleFactor) = (0.6f, 0.2f, 0.9f);
            scaler.aspectObjectScaleMods = [new() { target = thing, wideMod = new Vector3(0.5f), tallMod = new Vector3(2) }];
        });
        foreach (var (width, height, match, scale) in new[] { (1080, 2160, 0.2f, 1.5f), (1024, 768, 0.9f, 3), (1920, 1080, 0.2f, 1.5f) })
        {
            world.Screen = new Vector2(width, height);
            AdvanceTime(0.1);
            Assert.Equal((match, scale), (canvas.Match, thing.Transform.LocalScale.X));
        }
    }

    [Theory]
    [InlineData(ColorPalette.ColorPaletteGenerationAlgorithm.RandomMix)]
    [InlineData(ColorPalette.ColorPaletteGenerationAlgorithm.RandomOffset)]
    [InlineData(ColorPalette.ColorPaletteGenerationAlgorithm.Harmony)]
    public void A_generated_palette_has_the_requested_number_of_different_colours(ColorPalette.ColorPaletteGenerationAlgorithm recipe)
    {
        var palette = new ColorPalette
        {
            generationAlgorithm = recipe, colorCount = 6,
            mixColor1 = new Color(1, 0, 0), mixColor2 = new Color(0, 1, 0), mixColor3 = new Color(0, 0, 1),
            offsetColor = new Color(0.4f, 0.5f, 1),
        };
        palette.GenerateNewPalette(new SeededRandom(5));
        Assert.Equal(6, palette.colors.Distinct().Count());
        Assert.All(palette.colors, color =>
        {
            foreach (var channel in (float[])[color.R, color.G, color.B]) Assert.InRange(channel, 0, 1);
            Assert.True(color.R + color.G + color.B > 0.5f);
        });
    }

    [Fact]
    public void A_pinned_coordinate_stays_when_the_parent_moves()
    {
        var parent = new SceneObject("Parent");
        var thing = new SceneObject("Thing", parent.Transform).AddComponent<MaintainTransform>(thing => thing.YPosition = true);
        thing.SetPosition();
        parent.Transform.Position = new Vector3(4, 5, 0);
        AdvanceTime(0.1);
        Assert.Equal(new Vector3(4, 0, 0), thing.Transform.Position);
    }

    [Fact]
    public void An_object_moves_along_a_curve_and_is_destroyed_after_its_delay()
    {
        var camera = DefaultView.AddCamera(new SceneObject("Camera"));
        var curve = new SceneObject("Curve").AddComponent<BezierCurve>();
        var thing = new SceneObject("Thing");
        thing.AddComponent<MoveAlongCurve>(move => (move.camera, move.curve, move.duration) = (camera, curve, 1));
        thing.AddComponent<DestroyAfterDelay>(end => end.Delay = 2);
        AdvanceTime(0.5);
        Assert.InRange(thing.Transform.Position.X, 2.3f, 2.7f);
        AdvanceTime(1);
        Assert.Equal(4, thing.Transform.Position.X, 0.001f);
        Assert.True(thing.Transform.Up.X > 0.9f); // points in its direction
        AdvanceTime(0.7);
        Assert.True(thing.Destroyed);
    }
}
