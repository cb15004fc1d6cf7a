namespace FumbleStar;

/// <summary>Drives a camera by the virtual cameras of a rig: shows what the one with the highest priority sees, and glides to another.</summary>
public sealed class CameraBrain : Component
{
    public Camera cam = null!;
    public Transform lens = null!;   // what it moves: the camera or something that carries it
    public Transform rig = null!;    // its children are the virtual cameras
    public float blendTime;          // seconds from one to the next; 0 cuts

    private VirtualCamera? live;
    private (Vector3 Place, Quaternion Turn, float View) from;
    private float time;

    protected override void OnEnable() => live = null;

    protected override void OnLateFrame()
    {
        if (Best() is not { } best) return;
        if (best != live)
        {
            time = live is null ? blendTime : 0;
            from = (lens.Position, lens.Rotation, cam.FieldOfView);
            live = best;
        }
        time += Clock.Delta;
        var share = Maths.Smooth(Maths.Progress(time, blendTime));
        lens.Position = Vector3.Lerp(from.Place, best.Transform.Position, share);
        lens.Rotation = Quaternion.Slerp(from.Turn, best.Transform.Rotation, share);
        cam.FieldOfView = float.Lerp(from.View, best.fieldOfView, share);
    }

    /// <summary>Moves them all, and gives the one to be shown; among equals the one that is shown already.</summary>
    private VirtualCamera? Best()
    {
        VirtualCamera? best = null;
        for (var i = 0; i < rig.ChildCount; i++)
        {
            if (rig.Child(i).Object.GetComponent<VirtualCamera>() is not { ActiveAndEnabled: true } camera) continue;
            camera.Move(Clock.Delta);
            if (best is null || camera.priority > best.priority || camera.priority == best.priority && camera == live) best = camera;
        }
        return best;
    }
}
