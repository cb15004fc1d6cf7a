namespace Tools;

/// <summary>The simplest scene: a ball that moves up and down, and sideways by the user's keys.</summary>
public static class HelloScene
{
    public static void Build(Scene scene)
    {
        FlatCamera.Add("#2c7a3f");
        var ball = new SceneObject("Ball");
        ball.AddComponent<SpriteRenderer>(picture => picture.Sprite = Resources.Sprite("Effects", "ball-spin-1"));
        ball.AddComponent<Swing>();
    }

    private sealed class Swing : Component
    {
        private float x;

        protected override void OnFrame()
        {
            var player = World.Input.Players[0];
            x += (player["Right"].Value - player["Left"].Value) * 4 * Clock.Delta;
            Transform.Position = new Vector3(x, MathF.Sin((float)Clock.Time * 3), 0);
            Transform.Rotation = Angles.AroundZ((float)Clock.Time * 90);
        }
    }
}
