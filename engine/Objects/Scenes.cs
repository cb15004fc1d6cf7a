namespace Engine;

/// <summary>Loads and unloads the scenes that were registered.</summary>
public sealed class Scenes
{
    /// <summary>
    /// Highest number of attempts to destroy all objects of a scene. OnDestroy may create new objects, which need another attempt.
    /// </summary>
    private const int MostClearings = 8;

    private readonly World world;
    private readonly Dictionary<string, SceneDefinition> definitions = [];
    private readonly List<Scene> loaded = [];
    private readonly List<SceneLoad> loads = [];
    private readonly List<Scene> unloading = [];
    private Scene? building;

    internal Scenes(World world)
    {
        this.world = world;
        Persistent = new Scene("(lasting)");
        Active = Persistent;
    }

    /// <summary>The scene to which new objects without a parent belong, except while another scene is being built.</summary>
    public Scene Active { get; private set; }

    /// <summary>The scene of objects that stay when other scenes are loaded.</summary>
    public Scene Persistent { get; }

    internal Scene Target => building ?? Active;

    public IReadOnlyList<Scene> Loaded => loaded;

    public Listeners<Scene> SceneLoaded { get; } = new();

    public void Register(string name, Action<Scene> build) => definitions[name] = new SceneDefinition(build);
    public void Register(string name, SceneDefinition definition) => definitions[name] = definition;
    public bool IsRegistered(string name) => definitions.ContainsKey(name);
    public IEnumerable<string> Names => definitions.Keys;
    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <summary>
    /// Loads a scene at the end of this frame. It replaces all loaded scenes, unless <paramref name="additive"/> is true.
    /// </summary>
    public SceneLoad Load(string name, bool additive = false) => Begin(name, additive, overFrames: false);

    /// <summary>
    /// Loads the content of a scene over several frames, then builds the scene. It replaces all loaded scenes, unless
    /// <paramref name="additive"/> is true.
    /// </summary>
    public SceneLoad LoadOverFrames(string name, bool additive = false) => Begin(name, additive, overFrames: true);

    /// <summary>Unloads a scene at the end of this frame.</summary>
    public void Unload(string name)
    {
        if (Find(name) is { } scene && !unloading.Contains(scene)) unloading.Add(scene);
    }

    public void SetActive(Scene scene) => Active = scene;

    private SceneLoad Begin(string name, bool additive, bool overFrames)
    {
        if (!definitions.TryGetValue(name, out var definition)) throw new ArgumentException($"There is no scene \"{name}\".", nameof(name));
        var load = new SceneLoad(name, additive, overFrames, definition);
        loads.Add(load);
        return load;
    }

    /// <summary>
    /// Called at the end of a frame: unloads scenes, runs the next step of each load, and builds the scenes that are ready.
    /// </summary>
    internal void Process()
    {
        for (var i = 0; i < unloading.Count; i++) End(unloading[i]);
        unloading.Clear();
        for (var i = 0; i < loads.Count; i++)
        {
            var load = loads[i];
            if (!load.Advance()) continue;
            loads.RemoveAt(i--);
            BuildScene(load);
        }
    }

    private void BuildScene(SceneLoad load)
    {
        if (!load.Additive)
        {
            while (loaded.Count > 0) End(loaded[^1]);
            world.Painter?.BeginScene();
        }

        var scene = new Scene(load.Name);
        loaded.Add(scene);
        if (!load.Additive) Active = scene;
        building = scene;
        try
        {
            using (world.DelayWaking()) load.Definition.Build(scene);
        }
        catch (Exception fault)
        {
            World.LogException(fault, null, $"scene {scene.Name}");
        }
        finally
        {
            building = null;
        }
        load.Finish();
        SceneLoaded.Invoke(scene);
    }

    internal void End(Scene scene)
    {
        for (var clearing = 0; scene.Roots.Count > 0 && clearing < MostClearings; clearing++)
        {
            foreach (var root in scene.Roots.ToArray()) root.Destroy();
            world.EndDestroyed();
        }
        loaded.Remove(scene);
        if (Active == scene) Active = loaded.Count > 0 ? loaded[^1] : Persistent;
    }
}
