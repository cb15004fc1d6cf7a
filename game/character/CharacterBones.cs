namespace FumbleStar;

/// <summary>The bones of a character by name.</summary>
public sealed class CharacterBones : Component
{
    public Transform hip = null!, spine1 = null!, neck = null!;
    public Transform armL = null!, elbowL = null!, handL = null!;
    public Transform armR = null!, elbowR = null!, handR = null!;
    public Transform legL = null!, kneeL = null!, footL = null!;
    public Transform legR = null!, kneeR = null!, footR = null!;

    public IEnumerable<Transform> All =>
        [hip, spine1, neck, armL, elbowL, handL, armR, elbowR, handR, legL, kneeL, footL, legR, kneeR, footR];

    public void ReadFrom(Puppet puppet)
    {
        Transform Bone(string name) => puppet.Bone(name) ?? throw new ArgumentException($"The puppet has no {name}.", nameof(puppet));
        (hip, spine1, neck) = (Bone("hip"), Bone("spine1"), Bone("neck"));
        (armL, elbowL, handL) = (Bone("armL"), Bone("elbowL"), Bone("handL"));
        (armR, elbowR, handR) = (Bone("armR"), Bone("elbowR"), Bone("handR"));
        (legL, kneeL, footL) = (Bone("legL"), Bone("kneeL"), Bone("footL"));
        (legR, kneeR, footR) = (Bone("legR"), Bone("kneeR"), Bone("footR"));
    }
}
