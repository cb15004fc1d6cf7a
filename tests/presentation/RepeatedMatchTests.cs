using System.Runtime.InteropServices;
using Engine;
using FumbleStar;

namespace Tests;

/// <summary>A match must leave nothing behind that changes the next one.</summary>
public sealed class RepeatedMatchTests
{
    private const int Frames = 10 * 60, FramesPerLook = 20;

    [Fact]
    public void Two_matches_in_one_process_look_and_sound_the_same()
    {
        var first = Watch("jungle", "Rainy");
        Watch("snow", "Snowy");
        var second = Watch("jungle", "Rainy");
        Assert.True(first.Sounds.Count > 40);
        Assert.Equal(first.Sounds, second.Sounds);
        Assert.Equal(first.Looks, second.Looks);
    }

    /// <summary>Plays a match scene by the computer. Returns its sounds and hashes of its pictures.</summary>
    private static (List<string> Sounds, List<string> Looks) Watch(string level, string weather)
    {
        var (sounds, painter) = (new List<string>(), new Witness());
        using var world = new World();
        (world.Painter, world.GameRandom.State, world.CosmeticRandom.State) = (painter, 3, 4);
        GameScenes.Register(world);
        DirectMatch.Register(world);
        DirectMatch.Choose(null, level, null);
        DirectMatch.ChooseConditions("Night", weather, 70);
        var frame = 0;
        world.Mixer.SoundStarted.Add((clip, _, volume) => sounds.Add($"{frame} {clip.Name} {volume}"));
        world.Scenes.Load(DirectMatch.WatchScene);
        for (; frame < Frames; frame++)
        {
            painter.Looks = frame % FramesPerLook == 0;
            world.RunFrame(1 / 60.0);
        }
        DirectMatch.Choose(null, null, null);
        DirectMatch.ChooseConditions(null, null, null);
        return (sounds, painter.Seen);
    }

    private sealed class Witness : IPainter
    {
        public readonly List<string> Seen = [];
        public bool Looks;

        public void Paint(DrawList list)
        {
            if (!Looks) return;
            var hash = new HashCode();
            hash.AddBytes(MemoryMarshal.AsBytes(list.Vertices));
            Seen.Add($"{list.Vertices.Length} {hash.ToHashCode()}");
        }
    }
}
