using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// Lets bodies sleep that hang together, by touch or by joints, once they lie on something and nearly all of them have been calm for a while.
/// The solver by itself waits until nothing moves or is squeezed any more, which a heap of jointed limbs may never reach.
/// </summary>
internal sealed class Rest
{
    /// <summary>So many of a group may still twitch.</summary>
    private const float RestlessShare = 0.2f;

    private readonly List<RigidBody> group = [];
    private int rounds;
    private bool held;
    private bool lively;

    public void Settle(List<RigidBody> bodies)
    {
        rounds++;
        foreach (var body in bodies)
            if (body.IsCalm && body.RestRound != rounds && IsGroupCalm(body))
                foreach (var member in group) member.Sleep();
    }

    private bool IsGroupCalm(RigidBody first)
    {
        group.Clear();
        held = lively = false;
        Meet(first.Simulated);
        var restless = 0;
        for (var i = 0; i < group.Count; i++)
        {
            var body = group[i];
            if (!body.IsCalm) restless++;
            lively |= body.IsLively;
            for (var edge = body.Simulated.ContactList; edge is not null; edge = edge.Next)
                if (edge.Contact.IsTouching) Meet(edge.Other);
            for (var edge = body.Simulated.JointList; edge is not null; edge = edge.Next) Meet(edge.Other);
        }
        return held && !lively && restless <= group.Count * RestlessShare;
    }

    private void Meet(Body other)
    {
        if (other.BodyType != BodyType.Dynamic)
        {
            held = true;
            lively |= other.LinearVelocity != default || other.AngularVelocity != 0;
            return;
        }
        var body = (RigidBody)other.Tag;
        if (body.RestRound == rounds) return;
        body.RestRound = rounds;
        group.Add(body);
    }
}
