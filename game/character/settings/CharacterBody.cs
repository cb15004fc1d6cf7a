namespace Orvane.Character;

/// <summary>Physical bodies of characters. content/settings/character-body.json explains each value.</summary>
public sealed class CharacterBody
{
    public sealed class Limb
    {
        public string bone = "";
        public float mass;
        public Vector2 middle;
        public float length, radius;
        public bool flat;      // true for a limb that points along the ground, such as a boot
        public bool heaps;     // collides with the bodies of other fallen characters
        public Vector2 bend;   // least and greatest angle of the joint, in degrees; equal for a limb without a joint
        public float stiffness;
    }

    public float anchorHeight, anchorWidth, anchorMass;
    public float bootGrip;
    public float drag, turnDrag, friction;
    public Limb[] limbs = [];
}
