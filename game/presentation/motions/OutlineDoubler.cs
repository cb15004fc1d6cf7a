namespace FumbleStar;

/// <summary>Adds a resized copy of each child sprite whose object is named "Outline". The game doesn't use it.</summary>
public sealed class OutlineDoubler : Component
{
    private const string OutlineName = "Outline", CopyName = "MarkerOutline";

    public Vector3 scaleMod; // added to the scale of the copies
    public int layerOffset;  // added to the sorting order of the copies
    public Color color;
    public readonly List<SpriteRenderer> addedOutlines = [];

    public void DuplicateOutlineChildren()
    {
        var pictures = GetComponentsInChildren<SpriteRenderer>();
        addedOutlines.AddRange(pictures);
        foreach (var picture in pictures)
            if (picture.Object.Name == OutlineName) Duplicate(picture);
    }

    private void Duplicate(SpriteRenderer picture)
    {
        var (place, original) = (new SceneObject(CopyName, picture.Transform.Parent).Transform, new TransformPreset(picture.Transform));
        (place.Position, place.EulerAngles, place.LocalScale) = (original.position, original.rotation, original.scale + scaleMod);
        place.Object.AddComponent<SpriteRenderer>(copy =>
        {
            (copy.Sprite, copy.FlipX, copy.FlipY, copy.Size) = (picture.Sprite, picture.FlipX, picture.FlipY, picture.Size);
            (copy.SortingLayer, copy.SortingOrder, copy.Color) = (picture.SortingLayer, picture.SortingOrder + layerOffset, color);
        });
    }

    public void RemoveDuplicatedOutline()
    {
        foreach (var picture in GetComponentsInChildren<SpriteRenderer>())
            if (picture.Object.Name == CopyName) picture.Object.Destroy();
        addedOutlines.Clear();
    }
}
