using System.Text.Json;

namespace Engine;

public static partial class Resources
{
    /// <summary>JSON files with lists of recordings. The file names in a list are relative to its folder.</summary>
    private static readonly string[] SoundLists = ["sounds/effects/sounds", "sounds/voices/voices", "sounds/music/music"];

    /// <summary>Factor for the gains of all recordings. It leaves headroom for loud moments such as a touchdown.</summary>
    private const float Loudness = 0.9f;

    private static readonly Lazy<Dictionary<string, List<SoundClip>>> SoundsByName = new(LoadSounds);

    /// <summary>
    /// Returns a required recording by its name, such as "Press" or "kickoff_2". If it is missing, logs an error once and returns null.
    /// </summary>
    public static SoundClip? Sound(string name) => Sounds(name) is [var clip, ..] ? clip : null;

    /// <summary>Returns all variants of a sound, such as "bodyImpact", or all spoken lines for an occasion, such as "kickoff".</summary>
    public static IReadOnlyList<SoundClip> Sounds(string name)
    {
        if (SoundsByName.Value.TryGetValue(name, out var clips)) return clips;
        ReportMissing("sound", "", name);
        return [];
    }

    /// <summary>
    /// Decodes the short recordings of a folder before a match, because decoding allocates much memory, and garbage collections would
    /// interrupt play. They use at most half of the cache, so that other sounds don't remove them.
    /// </summary>
    public static void PrepareSounds(string folder)
    {
        var room = SoundCache.Shared.Capacity / 2;
        var wanted = SoundsByName.Value.Values.SelectMany(clips => clips).Distinct()
            .Where(clip => clip.Folder == folder)
            .TakeWhile(clip => (room -= clip.Bytes) >= 0);
        // Clips that are still in the cache come first. Otherwise loading new ones would remove them.
        foreach (var clip in wanted.OrderBy(static clip => !clip.IsLoaded)) clip.Load();
    }

    private static Dictionary<string, List<SoundClip>> LoadSounds()
    {
        var sounds = new Dictionary<string, List<SoundClip>>();
        foreach (var list in SoundLists)
        {
            if (Text(list) is not { } json) continue;
            using var entries = JsonDocument.Parse(json);
            foreach (var entry in entries.RootElement.EnumerateArray())
            {
                var occasion = entry.TryGetProperty("list", out var found) ? found.GetString()! : entry.GetProperty("name").GetString()!;
                foreach (var file in FilesOf(entry))
                {
                    var clip = ReadClip(Path.Combine(Path.GetDirectoryName(list)!, file), entry);
                    Put(clip.Name, clip);
                    if (occasion != clip.Name) Put(occasion, clip);
                }
            }
        }
        return sounds;

        void Put(string name, SoundClip clip)
        {
            if (!sounds.TryGetValue(name, out var clips)) sounds.Add(name, clips = []);
            clips.Add(clip);
        }
    }

    private static SoundClip ReadClip(string path, JsonElement entry) => new(path)
    {
        Text = entry.TryGetProperty("text", out var text) ? text.GetString()! : "",
        Gain = Loudness * (entry.TryGetProperty("gain", out var gain) ? gain.GetSingle() : 1),
        LoopStart = entry.TryGetProperty("loopStart", out var start) ? start.GetInt32() : 0,
        LoopEnd = entry.TryGetProperty("loopEnd", out var end) ? end.GetInt32() : 0,
    };

    private static IEnumerable<string> FilesOf(JsonElement entry) =>
        entry.TryGetProperty("files", out var files)
            ? files.EnumerateArray().Select(file => file.GetString()!)
            : [entry.GetProperty("file").GetString()!];
}
