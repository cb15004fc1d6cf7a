namespace FumbleStar;

/// <summary>Moves its object to the weighted centre of several targets, so that a camera can look at all of them.</summary>
public sealed class TargetGroup : Component
{
    public readonly List<(Transform Target, float Weight)> members = [];

    public void SetOnly(Transform target)
    {
        members.Clear();
        members.Add((target, 1));
    }

    protected override void OnFrame()
    {
        var (sum, weights) = (Vector3.Zero, 0f);
        foreach (var (target, weight) in members)
        {
            if (target.OrNull() is null) continue;
            sum += target.Position * weight;
            weights += weight;
        }
        if (weights > 0) Transform.Position = sum / weights;
    }
}
