using System.Numerics;
using Engine;

namespace Tests;

public sealed class GarbageTests : IDisposable
{
    private readonly World world = new() { Painter = new NoPainter() };

    public void Dispose() => world.Dispose();

    private sealed class NoPainter : IPainter
    {
        public void Paint(DrawList list) { }
    }

    [Fact]
    public void Drawing_a_moving_scene_allocates_no_memory()
    {
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>();
        ParticleEffect.Load("Rain").AddTo(new SceneObject("Rain"));
        var ball = new SceneObject("Ball");
        ball.AddComponent<TrailRenderer>();
        ParticleEffect.Load("BallRocket").AddTo(ball);
        var arc = new SceneObject("Arc").AddComponent<LineRenderer>(line => (line.PointCount, line.Dashes) = (20, 5));
        var dots = new SceneObject("Dots").AddComponent<LineRenderer>(line => (line.PointCount, line.Dot) = (20, Sprite.White));
        new SceneObject("Number").AddComponent<TextRenderer>(number =>
            (number.Text, number.TextStyle) = ("42", new TextStyle { Outline = 0.1f }));
        new SceneObject("Mask").AddComponent<SpriteMask>(mask => mask.Sprite = Sprite.White);

        void Play(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                ball.Transform.Position = new Vector3(MathF.Sin(i * 0.1f) * 5, 0, 0);
                for (var point = 0; point < 20; point++) arc[point] = dots[point] = new Vector3(point, i * 0.01f * point, 0);
                world.RunFrame(1 / 60.0);
            }
        }

        Play(200);
        Assert.Equal(0, Garbage.Of(() => Play(60)));
    }
}
