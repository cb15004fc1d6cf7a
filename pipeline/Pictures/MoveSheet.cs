/*
 * Builds a temporary world with one figure for each clip and moment, and paints it in a single
 * frame. Place starts each figure's animation at its moment, so no time has to pass. Captions are
 * added once the bitmap exists.
 */
using System.Numerics;
using SkiaSharp;

namespace Pipeline;

/// <summary>Draws movements as the game plays them: a row for each clip, with moments at equal intervals.</summary>
public static class MoveSheet
{
    private const int Moments = 11, Width = 1600, RowHeight = 190, Ground = 22;
    private const float PixelsPerUnit = 50;

    public static Bitmap Draw(IReadOnlyList<string> clips)
    {
        using var world = new World { Screen = new Vector2(Width, clips.Count * RowHeight) };
        // Centres the camera so that world point (0, 0) is the sheet's upper left corner and y is
        // negative below it. Two rows are 380 pixels or 7.6 units high, which gives a size of 3.8.
        new SceneObject("Camera").At(Width / PixelsPerUnit / 2, -world.Screen.Y / PixelsPerUnit / 2, -10).AddComponent<Camera>(camera =>
        {
            camera.Orthographic = true;
            camera.OrthographicSize = world.Screen.Y / PixelsPerUnit / 2;
        });
        for (var row = 0; row < clips.Count; row++)
            for (var moment = 0; moment < Moments; moment++)
                Place(clips[row], moment, new Vector2((moment + 0.5f) * Width / Moments, (row + 1) * RowHeight - Ground) / PixelsPerUnit);

        var sheet = Bitmap.Draw(Width, clips.Count * RowHeight, canvas =>
        {
            canvas.Clear(new SKColor(0xFF4F4D8F));
            using var grass = new SKPaint { Color = new SKColor(0xFF3CA455) };
            for (var row = 1; row <= clips.Count; row++) canvas.DrawRect(0, row * RowHeight - Ground - 6, Width, Ground + 6, grass);
            // The canvas exists only inside this callback, so the painter is set here, before the
            // frame runs and after the background is drawn.
            world.Painter = new SkiaPainter(canvas);
            world.RunFrame(0);
        });
        var painter = new LetterPainter(Resources.Font);
        for (var row = 0; row < clips.Count; row++) painter.WriteCaption(sheet, clips[row], 8, row * RowHeight + 12);
        return sheet;
    }

    private static void Place(string name, int moment, Vector2 place)
    {
        var clip = AnimationClips.Find(name) ?? throw new ArgumentException($"There is no clip '{name}'.");
        var figure = new SceneObject(name).At(place.X, -place.Y);
        PracticePlayer.Dress(Puppet.Build(figure, AnimationClips.Skeleton, unit: 227), order: moment * 100);
        var machine = $$"""{"states": {"{{name}}": {"clip": "{{name}}"} } }""";
        var animator = figure.AddComponent<Animator>(animator => animator.Machine = StateMachine.Parse(name, machine));
        // A clip that loops from 0 would show its first pose again at share 1, so its moments stop
        // at 10/11. Others run from 0 to 10/10 and include the last pose.
        animator.Play(name, (float)moment / (clip.LoopFrom == 0 ? Moments : Moments - 1));
    }
}
