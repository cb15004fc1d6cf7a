using Orvane.UI;

namespace FumbleStar;

/// <summary>
/// Spawns objects that move through the background, on a timer or at events of the match. Each starts at one of several positions. All move
/// in the same way until they leave the visible area.
/// </summary>
public sealed class BackgroundActor : TransformChanges
{
    /// <summary>An actor has reached a pause position if its X, Y and Z each differ by less than this.</summary>
    private const float SamePlace = 1e-5f;

    public Template spawnTemplate = null!;
    public Vector3[] startPositions = [];

    /// <summary>
    /// When an actor reaches one of these positions, all actors pause. The seconds for each position are in pauseDurations.
    /// </summary>
    public Vector3[] pausePositions = [];
    public float[] pauseDurations = [];

    /// <summary>Visible area: minimum and maximum X and Y.</summary>
    public Vector2 xRange, yRange;

    public Vector2 spawnRepeatTimeRange; // shortest and longest time between two actors, in seconds
    public bool spawnOnTimer, spawnOnStart, spawnOnKickoff, spawnOnTouchdown, spawnOnFieldGoal, spawnOnMatchEnd;

    /// <summary>Largest number of actors at a time. The timer spawns no more when it is reached.</summary>
    public int maxSpawnedInstancesCount;

    /// <summary>Number of actors that can be spawned in all; below 0 for no limit.</summary>
    public int maxTotalSpawnedCount = -1;

    private readonly List<SceneObject> spawnedActors = [];
    private readonly List<float> actorSpeedModifiers = [];
    private readonly List<int> invisibleActors = []; // indices in spawnedActors that are out of sight
    private int spawnedCount;
    private float nextRespawnTime, spawnTimer, pauseTimer;
    private int? pausePositionIndex;

    /// <summary>Current actors, the oldest first.</summary>
    public IReadOnlyList<SceneObject> Actors => spawnedActors;

    protected override void OnStart()
    {
        Subscribe(KickMeter.OnKick, () => { if (spawnOnKickoff) Spawn(); });
        Subscribe(GameplayController.OnPlayerScored, () => { if (spawnOnTouchdown) Spawn(); });
        Subscribe(GameplayController.OnPlayerFieldGoal, () => { if (spawnOnFieldGoal) Spawn(); });
        Subscribe(CurrentGame.OnCurrentMatchEnded, () => { if (spawnOnMatchEnd) Spawn(); });
        nextRespawnTime = PickRespawnTime();
        if (spawnOnStart) Spawn();
    }

    public void Spawn()
    {
        if (startPositions.Length == 0 || maxTotalSpawnedCount >= 0 && spawnedCount >= maxTotalSpawnedCount) return;
        spawnedActors.Add(spawnTemplate.Spawn(World.CosmeticRandom.Pick(startPositions), parent: Transform));
        actorSpeedModifiers.Add(1);
        spawnedCount++;
    }

    public void SetActorSpeedModifier(SceneObject sender, float speedMod)
    {
        if (spawnedActors.IndexOf(sender) is >= 0 and var actor) actorSpeedModifiers[actor] = speedMod;
    }

    protected override void OnFrame()
    {
        var time = FrameTime;
        if (pausePositionIndex is { } resting)
        {
            ContinuePause(resting, time);
            return;
        }
        if (spawnOnTimer) UpdateSpawnTimer(time);
        invisibleActors.Clear();
        for (var i = 0; i < spawnedActors.Count; i++)
        {
            var actor = spawnedActors[i].Transform;
            // Actors that are out of sight are removed after this loop. If an actor reaches a pause position, the loop ends early, and they
            // are removed in the first frame after the pause.
            if (!IsVisible(actor.Position)) invisibleActors.Add(i);
            Turn(actor, time * actorSpeedModifiers[i]);
            Move(actor, time * actorSpeedModifiers[i]);
            if (FindPause(actor.Position) is { } pause)
            {
                (pausePositionIndex, pauseTimer) = (pause, 0);
                return;
            }
            Stretch(actor, time * actorSpeedModifiers[i]);
        }
        RemoveInvisible();
    }

    private void ContinuePause(int place, float time)
    {
        pauseTimer += time;
        if (place >= pauseDurations.Length) pausePositionIndex = null;
        else if (pauseTimer > pauseDurations[place]) (pausePositionIndex, pauseTimer) = (null, 0);
    }

    private void UpdateSpawnTimer(float time)
    {
        spawnTimer += time;
        if (spawnTimer <= nextRespawnTime || spawnedActors.Count >= maxSpawnedInstancesCount) return;
        Spawn();
        (nextRespawnTime, spawnTimer) = (PickRespawnTime(), 0);
    }

    private float PickRespawnTime() => World.CosmeticRandom.Range(spawnRepeatTimeRange);

    private bool IsVisible(Vector3 place) => place.X >= xRange.X && place.X <= xRange.Y && place.Y >= yRange.X && place.Y <= yRange.Y;

    private int? FindPause(Vector3 place)
    {
        for (var i = 0; i < pausePositions.Length; i++)
        {
            var difference = Vector3.Abs(pausePositions[i] - place);
            if (difference.X < SamePlace && difference.Y < SamePlace && difference.Z < SamePlace) return i;
        }
        return null;
    }

    private void RemoveInvisible()
    {
        for (var i = invisibleActors.Count - 1; i >= 0; i--)
        {
            var actor = invisibleActors[i];
            spawnedActors[actor].Destroy();
            spawnedActors.RemoveAt(actor);
            actorSpeedModifiers.RemoveAt(actor);
        }
    }
}
