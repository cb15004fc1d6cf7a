using System.Diagnostics;
using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Measures what the engine adds to drawing: thousands of moving sprites, against a loop that hands the same quads,
/// already worked out and in order, to the graphics library.
/// </summary>
public sealed unsafe class SpriteMeasure
{
    private const int Sprites = 3000, Atlases = 8;
    private const float PictureSize = 32;
    private const int Rounds = 15, FramesPerRound = 10;
    private static readonly Vector2 ScreenSize = new(1280, 720);
    private static readonly string[] sheets = ["Parts", "Effects", "Interface", "Emojis", "MenuGameplay", "TeamEmblems", "Flags", "Badges", "Levels", "Crowd"];

    private readonly Dictionary<Engine.Texture, uint> bareTextures = [];

    /// <summary>Frame time of the engine over that of the bare loop.</summary>
    public double Ratio { get; private set; }
    public double FramesPerSecond { get; private set; }
    public double BytesPerFrame { get; private set; }

    public static SpriteMeasure Take()
    {
        var measure = new SpriteMeasure();
        using var window = new GameWindow(new WindowPlace((int)ScreenSize.X, (int)ScreenSize.Y), forScript: true);
        using var painter = new Painter();
        var keeper = new Keeper(painter);
        using var world = new World { Painter = keeper, Screen = ScreenSize };
        Fill();
        measure.Run(world, keeper);
        return measure;
    }

    /// <summary>Lets another paint, and remembers what.</summary>
    private sealed class Keeper(IPainter painter) : IPainter
    {
        public DrawList List { get; private set; } = null!;
        public void Paint(DrawList list) => painter.Paint(List = list);
    }

    private sealed class Drifting : Component
    {
        public Vector3 Velocity;

        protected override void OnFrame()
        {
            var place = Transform.LocalPosition + Velocity * Clock.Delta;
            if (MathF.Abs(place.X) > ScreenSize.X / 2) Velocity.X = -Velocity.X;
            if (MathF.Abs(place.Y) > ScreenSize.Y / 2) Velocity.Y = -Velocity.Y;
            Transform.LocalPosition = place;
        }
    }

    private static void Fill()
    {
        new SceneObject("Camera").At(0, 0, -10).AddComponent<Camera>(camera =>
        {
            camera.Orthographic = true;
            camera.OrthographicSize = ScreenSize.Y / 2;
        });
        var pages = sheets.SelectMany(sheet => Resources.Sprites(sheet).Values).Where(sprite => sprite.Cut == Vector4.Zero)
            .GroupBy(sprite => sprite.Texture).Take(Atlases).Select(page => page.ToArray()).ToArray();
        if (pages.Length < Atlases) throw new InvalidOperationException($"There are only {pages.Length} pages of sprites to draw from.");

        var chance = new Chance(1);
        for (var i = 0; i < Sprites; i++)
        {
            var page = i % Atlases;
            var sprite = chance.Pick(pages[page]);
            var place = ScreenSize * new Vector2(chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f));
            var thing = new SceneObject(sprite.Name).At(place.X, place.Y);
            thing.Transform.LocalScale = new Vector3(PictureSize / MathF.Sqrt(sprite.Inked.Width * sprite.Inked.Height) * sprite.UnitsPerWorldUnit);
            thing.Transform.LocalRotation = Angles.InPlane(chance.Range(0f, 360f));
            thing.AddComponent<Drifting>(drifting => drifting.Velocity = new Vector3(chance.Range(-60f, 60f), chance.Range(-60f, 60f), 0));
            thing.AddComponent<SpriteRenderer>(renderer =>
            {
                renderer.Sprite = sprite;
                renderer.SortingOrder = page;
            });
        }
    }

    /// <summary>Both take turns, so that whatever else the machine does slows both; the rounds in the middle count.</summary>
    private void Run(World world, Keeper keeper)
    {
        Action engineFrame = () => world.Frame(1 / 60.0);
        Action bareFrame = () => DrawBare(keeper.List);
        Time(engineFrame);
        Time(bareFrame);
        var engine = new double[Rounds];
        var bare = new double[Rounds];
        var bytes = 0L;
        for (var i = 0; i < Rounds; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            engine[i] = Time(engineFrame);
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            bare[i] = Time(bareFrame);
        }
        Array.Sort(engine);
        Array.Sort(bare);
        Ratio = engine[Rounds / 2] / bare[Rounds / 2];
        FramesPerSecond = 1 / engine[Rounds / 2];
        BytesPerFrame = (double)bytes / (Rounds * FramesPerRound);
    }

    private static double Time(Action frame)
    {
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < FramesPerRound; i++)
        {
            frame();
            GameWindow.Show();
        }
        return Stopwatch.GetElapsedTime(began).TotalSeconds / FramesPerRound;
    }

    private void DrawBare(DrawList list)
    {
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(list.Views[0].WorldToClip));
        for (var place = 0; place < list.Count; place++)
        {
            ref readonly var item = ref list[place];
            Rlgl.SetTexture(BareTexture(item.Texture));
            Rlgl.Begin(DrawMode.Quads);
            foreach (ref readonly var vertex in list.Vertices.Slice(item.FirstVertex, 4))
            {
                Rlgl.Color4ub(255, 255, 255, 255);
                Rlgl.TexCoord2f(vertex.Uv.X, vertex.Uv.Y);
                Rlgl.Vertex3f(vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            }
            Rlgl.End();
        }
        Rlgl.SetTexture(0);
        Rlgl.DrawRenderBatchActive();
    }

    private uint BareTexture(Engine.Texture texture)
    {
        if (bareTextures.TryGetValue(texture, out var id)) return id;
        using var read = PagePixels.Read(texture);
        fixed (byte* pixels = read[0]) id = Rlgl.LoadTexture(pixels, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        int halvings;
        Rlgl.GenTextureMipmaps(id, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, &halvings);
        Rlgl.TextureParameters(id, (int)Gl.MinFilter, Gl.LinearMipmapNearest);
        Rlgl.TextureParameters(id, (int)Gl.MagFilter, Gl.Linear);
        Rlgl.TextureParameters(id, (int)Rlgl.TEXTURE_MIPMAP_BIAS_RATIO, (int)(-Shelf.Sharpness * 100));
        bareTextures.Add(texture, id);
        return id;
    }
}
