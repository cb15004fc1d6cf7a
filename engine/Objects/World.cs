namespace Engine;

/// <summary>
/// Everything that runs together: scenes, time, bodies, routines. There is one at a time; tests run one after another.
/// A frame goes: start, answers from servers, pointers and keys for the interface, physics steps (callbacks, animators that
/// move with the bodies, bodies, contact events, routines), frame callbacks, routines, tweens and animators, late callbacks,
/// interface layouts, drawing, end-of-frame routines, destruction, scene loads.
/// </summary>
public sealed partial class World : IDisposable
{
    private static World? current;

    private readonly CallbackList physicsStepCallbacks = new();
    private readonly CallbackList frameCallbacks = new();
    private readonly CallbackList lateFrameCallbacks = new();
    private List<Component> starting = [];
    private List<Component> awaiting = [];
    private readonly List<EngineObject> dying = [];
    private readonly List<(double Time, EngineObject Thing)> doomed = [];
    private readonly Stack<List<SceneObject>> objectLists = new();
    private int buildingDepth;

    public World()
    {
        if (current is not null) throw new InvalidOperationException("Another world still runs. Dispose it first.");
        current = this;
        Clock = new Clock();
        Routines = new Routines(Clock);
        Tweens = new Tweens(Clock);
        Scenes = new Scenes(this);
    }

    /// <summary>The world that runs now.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world is running.");

    public static bool Running => current is not null;

    /// <summary>The program is quitting: whatever is still there goes, and nothing new should come.</summary>
    public bool Ending { get; private set; }

    public Clock Clock { get; }
    public Routines Routines { get; }
    public Scenes Scenes { get; }

    /// <summary>Lets the world live on for so many real seconds, and draws it if somebody looks.</summary>
    public void Frame(double realSeconds)
    {
        Clock.BeginFrame(realSeconds);
        Web.Update();
        Input.BeginFrame(Clock.RealTime);
        DestroyDoomed();
        RunStarts();
        Interface.TakePointers();
        Input.SettleActions();
        Interface.TakeKeys();
        while (Clock.BeginStep())
        {
            Physics.BeforeStep();
            physicsStepCallbacks.Run(static c => c.PhysicsStep());
            AnimateStep();
            Physics.Step(Clock.PhysicsStep);
            Clock.CountStep();
            Routines.Resume(Routines.Moment.PhysicsStep);
            Clock.EndStep();
        }
        Physics.AfterSteps(Clock.StepShare);
        RunStarts();
        frameCallbacks.Run(static c => c.Frame());
        Routines.Resume(Routines.Moment.Frame);
        AnimateFrame();
        lateFrameCallbacks.Run(static c => c.LateFrame());
        Interface.Arrange();
        Draw();
        PassUnheard(realSeconds);
        Clock.EndFrame();
        Routines.Resume(Routines.Moment.EndOfFrame);
        EndDestroyed();
        Scenes.Process();
    }

    /// <summary>The first active object of that name, or at that path, in any scene.</summary>
    public SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots)
                if (root.ActiveInHierarchy && FindIn(root, name, slash < 0 ? null : path[(slash + 1)..]) is { } found) return found;
        return null;
    }

    private static SceneObject? FindIn(SceneObject thing, string name, string? rest)
    {
        if (thing.Destroyed || !thing.ActiveInHierarchy) return null;
        if (thing.Name == name)
        {
            if (rest is null) return thing;
            if (thing.Find(rest) is { ActiveInHierarchy: true } below) return below;
        }
        foreach (var child in thing.Transform.Children)
            if (FindIn(child.Object, name, rest) is { } found) return found;
        return null;
    }

    public SceneObject? FindWithTag(string tag)
    {
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots)
                if (FindTag(root, tag, null) is { } found) return found;
        return null;
    }

    public List<SceneObject> FindAllWithTag(string tag)
    {
        var found = new List<SceneObject>();
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots) FindTag(root, tag, found);
        return found;
    }

    /// <summary>The first active object with the tag; or with a list, all of them into it.</summary>
    private static SceneObject? FindTag(SceneObject thing, string tag, List<SceneObject>? all)
    {
        if (thing.Destroyed || !thing.ActiveInHierarchy) return null;
        if (thing.Tag == tag)
        {
            if (all is null) return thing;
            all.Add(thing);
        }
        foreach (var child in thing.Transform.Children)
            if (FindTag(child.Object, tag, all) is { } found) return found;
        return null;
    }

    public T? FindComponent<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots)
                if (!root.Destroyed && root.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public List<T> FindComponents<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in AllScenes)
            foreach (var root in scene.Roots) root.Collect(found, includeInactive);
        return found;
    }

    private IEnumerable<Scene> AllScenes => Scenes.Loaded.Append(Scenes.Lasting);

    public void PauseApplication(bool paused) => TellAll(component => component.ApplicationPause(paused));

    public void FocusApplication(bool focused)
    {
        if (!focused) Input.ReleaseAll();
        TellAll(component => component.ApplicationFocus(focused));
    }

    private void TellAll(Action<Component> tell)
    {
        foreach (var component in FindComponents<Component>())
            if (!component.Destroyed) tell(component);
    }

    /// <summary>Ends the world as the program ends it: everybody hears of it, then everything is destroyed.</summary>
    public void Dispose()
    {
        if (current != this) return;
        Ending = true;
        TellAll(static component => component.ApplicationQuit());
        while (Scenes.Loaded.Count > 0) Scenes.End(Scenes.Loaded[^1]);
        Scenes.End(Scenes.Lasting);
        Routines.StopAll();
        Web.Dispose();
        current = null;
    }

    /// <summary>Says what game code threw, and where.</summary>
    public static void Report(Exception fault, Component? where, string? what = null) =>
        EngineLog.Error($"{where?.ToString() ?? what ?? "The world"}: {fault}");

    // --- Waking, enabling, starting ---

    /// <summary>Until the scope ends, nothing wakes: what is built together wakes together.</summary>
    internal BuildingScope Building()
    {
        buildingDepth++;
        return new BuildingScope(this);
    }

    internal readonly struct BuildingScope(World world) : IDisposable
    {
        public void Dispose()
        {
            if (--world.buildingDepth > 0 || world.awaiting.Count == 0) return;
            var built = world.awaiting;
            world.awaiting = [];
            foreach (var component in built)
                if (component.ActiveInHierarchy()) component.Wake();
            foreach (var component in built) world.Settle(component);
        }
    }

    /// <summary>Brings a component into the state that its switches ask for.</summary>
    internal void Settle(Component component)
    {
        if (component.Destroyed) return;
        if (buildingDepth > 0)
        {
            awaiting.Add(component);
            return;
        }
        if (component.ActiveInHierarchy()) component.Wake();
        if (component.ActiveAndEnabled && !component.Live)
        {
            var life = component.Enable();
            if (!IsStillIn(life, component)) return;
            NoteIfSeen(component);
            Enlist(component);
        }
        else if (!component.ActiveAndEnabled && component.Live) component.Disable();
    }

    /// <summary>The same for all components of objects that were switched on or off together.</summary>
    internal void Settle(List<SceneObject> things)
    {
        if (things.Count > 0 && !things[0].ActiveInHierarchy)
        {
            Routines.StopOrphans();
            Tweens.CancelAllOf(things);
        }
        else if (buildingDepth == 0)
            foreach (var thing in things)
                for (var i = 0; i < thing.Components.Count && thing.ActiveInHierarchy; i++) thing.Components[i].Wake();
        foreach (var thing in things)
            for (var i = 0; i < thing.Components.Count; i++) Settle(thing.Components[i]);
    }

    /// <summary>False when its own callback has switched it off; if it is on again, it has been listed by then.</summary>
    private static bool IsStillIn(int life, Component component) => CallbackList.IsLive((component, life));

    private void Enlist(Component component)
    {
        if (!component.Started)
        {
            starting.Add(component);
            return;
        }
        var kinds = CallbackKindsOf.Type(component.GetType());
        if ((kinds & CallbackKinds.PhysicsStep) != 0) physicsStepCallbacks.Add(component);
        if ((kinds & CallbackKinds.Frame) != 0) frameCallbacks.Add(component);
        if ((kinds & CallbackKinds.LateFrame) != 0) lateFrameCallbacks.Add(component);
    }

    private void RunStarts()
    {
        while (starting.Count > 0)
        {
            var now = starting;
            starting = [];
            foreach (var component in now)
            {
                if (!component.Live || component.Started || component.Destroyed) continue;
                var life = component.Life;
                component.Start();
                if (IsStillIn(life, component)) Enlist(component);
            }
        }
    }

    internal BorrowedObjects BorrowObjects() => new(this);

    /// <summary>A list for a moment's work, so that switching objects on and off leaves no garbage.</summary>
    internal readonly struct BorrowedObjects : IDisposable
    {
        private readonly World world;
        public readonly List<SceneObject> List;

        public BorrowedObjects(World world)
        {
            this.world = world;
            List = world.objectLists.Count > 0 ? world.objectLists.Pop() : [];
        }

        public void Dispose()
        {
            List.Clear();
            world.objectLists.Push(List);
        }
    }

    // --- Destruction ---

    internal void Destroy(EngineObject thing, float afterSeconds)
    {
        if (thing.Destroyed) return;
        if (afterSeconds > 0)
        {
            doomed.Add((Clock.Time + afterSeconds, thing));
            return;
        }
        if (thing is SceneObject whole)
        {
            whole.MarkDestroyed();
            whole.LeaveParent();
        }
        else thing.Destroyed = true;
        dying.Add(thing);
    }

    private void DestroyDoomed()
    {
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i].Time > Clock.Time) continue;
            var thing = doomed[i].Thing;
            doomed.RemoveAt(i--);
            Destroy(thing, 0);
        }
    }

    /// <summary>The last callbacks of all that was destroyed, also of what is destroyed in them.</summary>
    internal void EndDestroyed()
    {
        if (dying.Count == 0) return;
        Routines.StopOrphans();
        for (var i = 0; i < dying.Count; i++)
        {
            if (dying[i] is SceneObject whole) whole.End();
            else if (dying[i] is Component component)
            {
                component.End();
                component.Object.Forget(component);
            }
        }
        dying.Clear();
    }
}
