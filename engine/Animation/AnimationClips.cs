using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>The clips of content/animations/clips.json, and the skeleton for which they were made.</summary>
public static class AnimationClips
{
    private static readonly Lazy<(Dictionary<string, AnimationClip> Clips, Skeleton Skeleton)> Content = new(Read);

    public static IReadOnlyDictionary<string, AnimationClip> All => Content.Value.Clips;

    public static Skeleton Skeleton => Content.Value.Skeleton;

    public static AnimationClip? Find(string name) => All.GetValueOrDefault(name);

    private static (Dictionary<string, AnimationClip>, Skeleton) Read()
    {
        using var document = JsonDocument.Parse(Resources.Text("animations/clips") ?? """{"clips": [], "stand": 0, "bones": []}""");
        var root = document.RootElement;
        var bones = root.GetProperty("bones").EnumerateArray()
            .Select(bone => new Bone(bone[0].GetString()!, bone[1].GetString()!, new Vector2(bone[2].GetSingle(), bone[3].GetSingle())));
        return (
            root.GetProperty("clips").EnumerateArray().Select(ClipReader.Read).ToDictionary(clip => clip.Name),
            new Skeleton(root.GetProperty("stand").GetSingle(), [.. bones]));
    }
}

/// <summary>The bones of a figure. Lengths are in body units, the length unit of all animation clips.</summary>
/// <param name="HipHeight">Height of the hip above the ground.</param>
/// <param name="Bones">All bones but the hip, parents before their children.</param>
public sealed record Skeleton(float HipHeight, IReadOnlyList<Bone> Bones);

/// <param name="Place">Rest position in the space of the parent bone, in body units: X forwards, Y up.</param>
public readonly record struct Bone(string Name, string Parent, Vector2 Place);
