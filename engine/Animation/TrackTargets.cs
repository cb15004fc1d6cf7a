using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Finds the property that an animation track changes, by the name of the track: "neck", "hip.x", "alpha", "Card/Image.sprite".
/// content/animations/NOTES.md lists all names.
/// </summary>
internal static class TrackTargets
{
    private static readonly ConditionalWeakTable<SceneObject, Dictionary<string, GameValue>> sharedValues = [];

    public static AnimatedValue? FindValue(SceneObject figure, Puppet? puppet, string track)
    {
        var point = track.IndexOf('.');
        if (puppet?.Bone(point < 0 ? track : track[..point]) is { } bone)
            return track[(point + 1)..] switch
            {
                _ when point < 0 => new BoneAngle(bone),
                "x" => new BoneOffset(puppet, bone, up: false),
                "y" => new BoneOffset(puppet, bone, up: true),
                var other => ShareValue(bone.Object, other),
            };

        if (FindOwner(figure, track, out var property) is not { } thing) return null;
        return ShareValue(thing, property);
    }

    /// <summary>
    /// Returns the object through which one animator changes a property; null if there is no such property. Other animators that change the
    /// property get their own object, and one <see cref="GameValue"/> combines the changes.
    /// </summary>
    private static SharedValue? ShareValue(SceneObject thing, string property)
    {
        var values = sharedValues.GetOrCreateValue(thing);
        if (values.GetValueOrDefault(property) is not { } value)
        {
            var found = FindTransformValue(thing.Transform, property)
                ?? FindAppearanceValue(thing, property)
                ?? FindComponentValue(thing, property);
            if (found is null) return null;
            values[property] = value = found;
        }
        return new SharedValue(value);
    }

    public static AnimatedPicture? FindPicture(SceneObject figure, Puppet? puppet, string track)
    {
        if (track is "handL" or "handR") return puppet is null ? null : new AnimatedPicture(picture => puppet.ShowHand(track, picture));
        if (FindOwner(figure, track, out var property) is not { } thing || property != "sprite") return null;
        return FindProperty<Sprite?>(thing, "Sprite") is var (get, set) ? CreatePicture(get, set) : null;
    }

    /// <summary>
    /// Finds the object named before the last dot: "Card/Image" in "Card/Image.sprite". Without a dot, returns the animator's own object.
    /// </summary>
    private static SceneObject? FindOwner(SceneObject figure, string track, out string property)
    {
        var point = track.LastIndexOf('.');
        property = track[(point + 1)..];
        return point < 0 ? figure : figure.Find(track[..point]);
    }

    private static GameValue? FindTransformValue(Transform place, string property) => property switch
    {
        // For interface elements, clips change the offset from the anchors, because LocalPosition also changes with the window's size.
        "x" when place is RectTransform rect => new(() => rect.AnchoredX, x => rect.AnchoredX = x, CombineMode.Add),
        "y" when place is RectTransform rect => new(() => rect.AnchoredY, y => rect.AnchoredY = y, CombineMode.Add),
        "x" => new(() => place.LocalPosition.X, x => place.LocalPosition = place.LocalPosition with { X = x }, CombineMode.Add),
        "y" => new(() => place.LocalPosition.Y, y => place.LocalPosition = place.LocalPosition with { Y = y }, CombineMode.Add),
        "scaleX" => new(() => place.LocalScale.X, x => place.LocalScale = place.LocalScale with { X = x }, CombineMode.Multiply),
        "scaleY" => new(() => place.LocalScale.Y, y => place.LocalScale = place.LocalScale with { Y = y }, CombineMode.Multiply),
        "width" when place is RectTransform rect =>
            new(() => rect.SizeDelta.X, x => rect.SizeDelta = rect.SizeDelta with { X = x }, CombineMode.Add),
        "height" when place is RectTransform rect =>
            new(() => rect.SizeDelta.Y, y => rect.SizeDelta = rect.SizeDelta with { Y = y }, CombineMode.Add),
        "angle" => new(() => -place.LocalEulerAngles.Z, z => place.LocalEulerAngles = place.LocalEulerAngles with { Z = -z },
            CombineMode.Add, isAngle: true),
        _ => null,
    };

    private static GameValue? FindAppearanceValue(SceneObject thing, string property)
    {
        if (property == "active") return new(() => thing.ActiveSelf ? 1 : 0, on => thing.SetActive(on > 0.5f), CombineMode.Replace);
        if (property == "alpha" && thing.GetComponent<CanvasGroup>() is { } group)
            return new(() => group.Alpha, a => group.Alpha = a, CombineMode.Multiply);
        if (thing.GetComponent<ITinted>() is not { } tinted) return null;
        return property switch
        {
            "alpha" => new(() => tinted.Color.A, a => tinted.Color = tinted.Color with { A = a }, CombineMode.Multiply),
            "colorR" => new(() => tinted.Color.R, r => tinted.Color = tinted.Color with { R = r }, CombineMode.Replace),
            "colorG" => new(() => tinted.Color.G, g => tinted.Color = tinted.Color with { G = g }, CombineMode.Replace),
            "colorB" => new(() => tinted.Color.B, b => tinted.Color = tinted.Color with { B = b }, CombineMode.Replace),
            _ => null,
        };
    }

    /// <summary>Finds a float or bool property of any component of the object, by its name in the code.</summary>
    private static GameValue? FindComponentValue(SceneObject thing, string property)
    {
        if (FindProperty<float>(thing, property) is var (getNumber, setNumber)) return new(getNumber, setNumber, CombineMode.Replace);
        if (FindProperty<bool>(thing, property) is var (getSwitch, setSwitch))
            return new(() => getSwitch() ? 1 : 0, on => setSwitch(on > 0.5f), CombineMode.Replace);
        return null;
    }

    private static (Func<T> Get, Action<T> Set)? FindProperty<T>(SceneObject thing, string name)
    {
        foreach (var component in thing.Components)
            if (component.GetType().GetProperty(name, typeof(T)) is { GetMethod: { } get, SetMethod: { } set })
                return (get.CreateDelegate<Func<T>>(component), set.CreateDelegate<Action<T>>(component));
        return null;
    }

    private static AnimatedPicture CreatePicture(Func<Sprite?> get, Action<Sprite?> set)
    {
        var own = get();
        return new AnimatedPicture(picture => set(picture == "" ? own : Resources.Sprite(picture)));
    }
}
