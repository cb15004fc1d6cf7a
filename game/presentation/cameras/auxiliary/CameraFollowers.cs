namespace Orvane.Cameras
{
    /// <summary>Copies the field of view of one camera to another.</summary>
    public sealed class CameraTrackFOV : Component
    {
        public Camera sourceCamera = null!, targetCamera = null!;

        protected override void OnFrame() => targetCamera.FieldOfView = sourceCamera.FieldOfView;
    }
}

namespace FumbleStar
{
    /// <summary>Keeps particle systems, such as falling paper, above the camera's view.</summary>
    public sealed class ParticleCameraFollower : Component
    {
        public float startHeight = 25, forwardOffset = -7; // height above the camera, and distance in front of it (above 0) or behind it
        public bool followCamera = true;
        public Camera? useCamera;                          // null: the camera that films the match
        public List<ParticleSystem> particles = [];        // systems to move; if empty, all below this object

        protected override void OnStart()
        {
            if (particles.Count == 0) particles = GetComponentsInChildren<ParticleSystem>();
        }

        protected override void OnFrame()
        {
            if (!followCamera || (useCamera ?? LevelController.instance?.scoreCameras?.ActiveCamera) is not { } camera) return;
            var turn = Angles.FromEuler(0, camera.Transform.EulerAngles.Y, 0);
            var place = camera.Transform.Position + Vector3.Transform(new Vector3(0, startHeight, forwardOffset), turn);
            foreach (var system in particles) (system.Transform.Position, system.Transform.Rotation) = (place, turn);
        }
    }
}
