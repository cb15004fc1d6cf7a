namespace Orvane.Cameras
{
    /// <summary>Lets one camera take in as much as another.</summary>
    public sealed class CameraTrackFOV : Component
    {
        public Camera sourceCamera = null!, targetCamera = null!;

        protected override void OnFrame() => targetCamera.FieldOfView = sourceCamera.FieldOfView;
    }
}

namespace FumbleStar
{
    /// <summary>Keeps particles, such as falling ones, above what the camera sees.</summary>
    public sealed class ParticleCameraFollower : Component
    {
        public float startHeight = 25, forwardOffset = -7; // from the camera
        public bool followCamera = true;
        public Camera? useCamera;                          // whatever films the match when none is given
        public List<ParticleSystem> particles = [];        // those below its object when none are given

        protected override void OnStart()
        {
            if (particles.Count == 0) particles = GetComponentsInChildren<ParticleSystem>();
        }

        protected override void OnFrame()
        {
            if (!followCamera || (useCamera ?? LevelController.instance?.scoreCameras?.Eye) is not { } camera) return;
            var turn = Angles.FromEuler(0, camera.Transform.EulerAngles.Y, 0);
            var place = camera.Transform.Position + Vector3.Transform(new Vector3(0, startHeight, forwardOffset), turn);
            foreach (var system in particles) (system.Transform.Position, system.Transform.Rotation) = (place, turn);
        }
    }

    /// <summary>Holds its object at the angles that it had, about the axes that are frozen.</summary>
    public sealed class KeepAngle : Component
    {
        public bool storeOnWake = true;
        public bool FreezeX = true, FreezeY = true, FreezeZ = true;
        public Quaternion storedRot = Quaternion.Identity;
        public Vector3 offset;                             // degrees, added to them

        protected override void OnWake()
        {
            if (storeOnWake) storedRot = Transform.Rotation;
        }

        protected override void OnFrame()
        {
            if (!FreezeX && !FreezeY && !FreezeZ) return;
            var held = Angles.ToEuler(storedRot) + offset;
            Transform.EulerAngles = Orvane.UI.MaintainTransform.Pinned(Transform.EulerAngles, held, FreezeX, FreezeY, FreezeZ);
        }
    }
}
