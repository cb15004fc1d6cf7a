namespace Engine;

/// <summary>
/// The running game: scenes, time, physics, input, sound. There can be only one at a time.
/// <see cref="RunFrame"/> shows the order of all that happens in a frame.
/// </summary>
public sealed partial class World : IDisposable
{
    /// <summary>Seconds before the same exception is logged again. One that occurs in every frame would flood the log.</summary>
    private const double FaultRepeatSeconds = 60;

    private static World? current;

    private readonly Dictionary<string, double> faults = []; // real time at which each exception text was last logged

    private readonly CallbackList physicsStepCallbacks = new();
    private readonly CallbackList frameCallbacks = new();
    private readonly CallbackList lateFrameCallbacks = new();

    public World()
    {
        if (current is not null) throw new InvalidOperationException("Another world is still running. Dispose it first.");
        current = this;
        Clock = new Clock();
        Routines = new Routines(Clock);
        Tweens = new Tweens(Clock);
        Scenes = new Scenes(this);
    }

    /// <summary>The running world. Throws if there is none.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world is running.");

    /// <summary>True from the start of <see cref="Dispose"/>. Nothing new should be created then.</summary>
    public bool Ending { get; private set; }

    /// <summary>True while the window has the focus. Without it, keys and controllers have no effect.</summary>
    public bool IsFocused { get; private set; } = true;

    public Clock Clock { get; }
    public Routines Routines { get; }
    public Scenes Scenes { get; }

    /// <summary>Advances the world by one frame, and draws it if there is a painter.</summary>
    public void RunFrame(double realSeconds)
    {
        Clock.BeginFrame(realSeconds);
        Web.Update();
        Input.BeginFrame(Clock.RealTime);
        DestroyDelayed();
        CallOnStart();
        Interface.HandlePointers();
        Input.SettleActions();
        Interface.HandleKeys();
        Input.OnActionsUpdated.Invoke();
        while (Clock.BeginStep())
        {
            Physics.BeforeStep();
            physicsStepCallbacks.Run(static c => c.PhysicsStep());
            AnimateStep();
            Physics.Step(Clock.PhysicsStep);
            Clock.CountStep();
            Routines.Resume(Routines.ResumePoint.PhysicsStep);
            Clock.EndStep();
        }
        Physics.AfterSteps(Clock.StepShare);
        CallOnStart();
        frameCallbacks.Run(static c => c.Frame());
        Routines.Resume(Routines.ResumePoint.Frame);
        AnimateFrame();
        lateFrameCallbacks.Run(static c => c.LateFrame());
        Interface.UpdateLayout();
        Draw();
        SkipUnheardSounds(realSeconds);
        Clock.EndFrame();
        Routines.Resume(Routines.ResumePoint.EndOfFrame);
        EndDestroyed();
        Scenes.Process();
    }

    public void PauseApplication(bool paused) => CallAll(component => component.ApplicationPause(paused));

    public void FocusApplication(bool focused)
    {
        IsFocused = focused;
        if (!focused) Input.ReleaseAll();
        CallAll(component => component.ApplicationFocus(focused));
    }

    private void CallAll(Action<Component> callback)
    {
        foreach (var component in FindComponents<Component>())
            if (!component.Destroyed) callback(component);
    }

    /// <summary>Calls OnApplicationQuit of the components on active objects, then destroys all objects.</summary>
    public void Dispose()
    {
        if (current != this) return;
        Ending = true;
        CallAll(static component => component.ApplicationQuit());
        Input.ReleaseAll(); // stops the rumble of controllers
        while (Scenes.Loaded.Count > 0) Scenes.End(Scenes.Loaded[^1]);
        Scenes.End(Scenes.Persistent);
        Routines.StopAll();
        Web.Dispose();
        current = null;
    }

    /// <summary>
    /// Logs an exception with the component that threw it or, if there is none, the description <paramref name="what"/>. The same exception
    /// is logged once a minute at most.
    /// </summary>
    public static void LogException(Exception fault, Component? where, string? what = null)
    {
        var text = $"{where?.ToString() ?? what ?? "The world"}: {fault}";
        if (current?.WasLoggedRecently(text) != true) EngineLog.Error(text);
    }

    private bool WasLoggedRecently(string fault)
    {
        if (faults.TryGetValue(fault, out var said) && Clock.RealTime < said + FaultRepeatSeconds) return true;
        faults[fault] = Clock.RealTime;
        return false;
    }
}
