using System.Numerics;
using Engine;

namespace Tests;

public sealed class ParticleTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    private void Run(double seconds)
    {
        for (var left = seconds; left > 1e-6; left -= 0.02) world.RunFrame(0.02);
    }

    public static TheoryData<string> Names => [.. ParticleEffect.Names];

    [Theory, MemberData(nameof(Names))]
    public void Every_particle_effect_shows_something_and_ends_or_loops_until_it_is_stopped(string name)
    {
        using var log = new LogListener();
        var root = ParticleEffect.Load(name).PlayAt(Vector3.Zero);
        var systems = root.Object.GetComponentsInChildren<ParticleSystem>();
        var shown = false;
        for (var frame = 0; frame < 50; frame++)
        {
            world.RunFrame(0.02);
            shown |= systems.Exists(system => system.ParticleCount > 0);
        }
        Assert.True(shown);
        Run(3.6);
        Assert.Equal(!root.Loops, root.Destroyed);

        if (root.Loops) root.Stop();
        Run(10); // snow falls slowly
        Assert.True(root.Destroyed);
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void The_number_of_new_particles_does_not_depend_on_the_frame_rate()
    {
        var layer = new ParticleLayer { Name = "Rain", Pictures = [Sprite.White], Rate = 100, Life = 100, Bursts = [(0.3f, 7)] };
        int Born(double frame)
        {
            var system = new SceneObject("rain").AddComponent<ParticleSystem>(system => (system.Layer, system.Loops) = (layer, true));
            for (var time = 0.0; time < 0.9999; time += frame) world.RunFrame(frame);
            return system.ParticleCount;
        }
        Assert.Equal(107, Born(0.01), tolerance: 1);
        Assert.Equal(107, Born(0.1), tolerance: 1);
    }

    [Theory]
    [InlineData(50)]
    [InlineData(10)]
    public void Particles_that_stay_behind_evenly_mark_the_path_of_their_source_at_any_frame_rate(int framesPerSecond)
    {
        var system = new SceneObject("ball").AddComponent<ParticleSystem>(system =>
            system.Layer = new ParticleLayer { Name = "Smoke", Pictures = [Sprite.White], Rate = 50, Life = 10, StaysBehind = true });
        var list = new PlacesPainter();
        world.Painter = list;
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>();
        for (var i = 1; i <= framesPerSecond; i++)
        {
            system.Transform.Position = new Vector3(i * 10f / framesPerSecond, 0, 0);
            world.RunFrame(1.0 / framesPerSecond);
        }
        for (var x = 0; x < 20; x++) Assert.InRange(list.Places.Count(place => place > x * 0.5f && place < (x + 1) * 0.5f), 1, 4);
    }

    /// <summary>The picture is 31 units wide there: more than the rain's own 20, so that some drops are seen twice.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-8)]
    [InlineData(37)]
    public void Endless_rain_fills_the_picture_wherever_the_camera_is(float x)
    {
        var list = new PlacesPainter();
        (world.Painter, world.Screen) = (list, new Vector2(2400, 1000));
        new SceneObject("Camera").At(x, 0, -10).AddComponent<Camera>(camera => camera.FieldOfView = 66);
        new SceneObject("Rain").AddComponent<ParticleSystem>(rain => rain.Layer = new ParticleLayer
        {
            Name = "Rain", Pictures = [Sprite.White], Bursts = [(0, 200)], StartHalfSize = new Vector2(10, 1), Life = 9, Endless = true,
        });
        Run(0.1);
        foreach (var part in (float[])[-15, -9, -3, 3, 9])
            Assert.InRange(list.Places.Count(place => place - x > part && place - x < part + 6), 35, 90);
    }

    private sealed class PlacesPainter : IPainter
    {
        public List<float> Places { get; } = [];

        public void Paint(DrawList list)
        {
            Places.Clear();
            for (var i = 0; i < list.Vertices.Length; i += 4)
                Places.Add((list.Vertices[i].Position.X + list.Vertices[i + 2].Position.X) / 2);
        }
    }
}
