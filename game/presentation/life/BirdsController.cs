namespace FumbleStar;

/// <summary>
/// Spawns birds that fly over the field, on a timer and at events of the match. Works only in the game types of enableForGameTypes.
/// </summary>
public sealed class BirdsController : Component
{
    /// <summary>A kind of bird, and how often it comes compared with the others.</summary>
    public sealed record BirdAndWeight(Template bird, float probabilityWeight);

    public BirdAndWeight[] birdAndWeights = [];
    public Vector3[] startPositions = [];
    public Vector2 spawnTimeRange; // shortest and longest time between two birds, in real seconds
    public GameType[] enableForGameTypes = [];
    public bool spawnOnTimer, spawnOnStart, spawnOnKickoff, spawnOnTouchdown, spawnOnFieldGoal, spawnOnMatchEnd;

    /// <summary>Largest number of birds at a time. The timer spawns no more when it is reached.</summary>
    public int maxSpawnedCount;

    private readonly List<FlyingBirdController> spawnedBirds = [];
    private WeightedRandomCollection<Template> weightedBirds = null!;
    private bool enableBirdSpawning;
    private float nextRespawnTime, spawnTimer;

    public IReadOnlyList<FlyingBirdController> Birds => spawnedBirds;

    protected override void OnStart()
    {
        Subscribe(GameplayController.OnPlayerScored, LevelController_OnPlayerScored);
        Subscribe(GameplayController.OnPlayerFieldGoal, LevelController_OnPlayerFieldGoal);
        Subscribe(CurrentGame.OnCurrentMatchEnded, CurrentGame_OnCurrentMatchEnded);
        Subscribe(KickMeter.OnKick, KickMeter_OnKick);
        weightedBirds = new WeightedRandomCollection<Template>(World.CosmeticRandom);
        foreach (var (bird, weight) in birdAndWeights) weightedBirds.AddItem(bird, weight);
        enableBirdSpawning = LevelController.instance is { } match && enableForGameTypes.Contains(match.GameType);
        if (spawnOnStart) Spawn();
    }

    private void LevelController_OnPlayerScored() { if (spawnOnTouchdown) Spawn(); }
    private void LevelController_OnPlayerFieldGoal() { if (spawnOnFieldGoal) Spawn(); }
    private void CurrentGame_OnCurrentMatchEnded() { if (spawnOnMatchEnd) Spawn(); }
    private void KickMeter_OnKick() { if (spawnOnKickoff) Spawn(); }

    protected override void OnFrame()
    {
        if (!spawnOnTimer || !enableBirdSpawning) return;
        spawnTimer += Clock.RealDelta;
        if (spawnTimer <= nextRespawnTime || spawnedBirds.Count >= maxSpawnedCount) return;
        Spawn();
        (nextRespawnTime, spawnTimer) = (World.CosmeticRandom.Range(spawnTimeRange), 0);
    }

    public void Spawn()
    {
        if (!enableBirdSpawning || startPositions.Length == 0 || weightedBirds.GetRandomItem() is not { } kind) return;
        var bird = kind.Spawn(World.CosmeticRandom.Pick(startPositions), parent: Transform);
        spawnedBirds.Add(bird.GetComponentInChildren<FlyingBirdController>(includeInactive: true)!);
    }

    public void RemoveBird(FlyingBirdController bird) => spawnedBirds.Remove(bird);
}
