namespace Engine;

/// <summary>
/// Everything that runs together: scenes, time, bodies, routines. There is one at a time; tests run one after another.
/// A frame goes: start, answers from servers, pointers and keys for the interface, physics steps (callbacks, animators that
/// move with the bodies, bodies, contact events, routines), frame callbacks, routines, tweens and animators, late callbacks,
/// interface layouts, drawing, end-of-frame routines, destruction, scene loads.
/// </summary>
public sealed partial class World : IDisposable
{
    /// <summary>Seconds before the same fault is logged again: one that occurs in every frame would bury all others.</summary>
    private const double FaultRepeatSeconds = 60;

    private static World? current;

    private readonly Dictionary<string, double> faults = []; // when each was logged

    private readonly CallbackList physicsStepCallbacks = new();
    private readonly CallbackList frameCallbacks = new();
    private readonly CallbackList lateFrameCallbacks = new();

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

    /// <summary>True while the program quits: everything is being destroyed, and nothing new should be created.</summary>
    public bool Ending { get; private set; }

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
        CallOnStart();
        frameCallbacks.Run(static c => c.Frame());
        Routines.Resume(Routines.Moment.Frame);
        AnimateFrame();
        lateFrameCallbacks.Run(static c => c.LateFrame());
        Interface.Arrange();
        Draw();
        SkipUnheardSounds(realSeconds);
        Clock.EndFrame();
        Routines.Resume(Routines.Moment.EndOfFrame);
        EndDestroyed();
        Scenes.Process();
    }

    public void PauseApplication(bool paused) => CallAll(component => component.ApplicationPause(paused));

    public void FocusApplication(bool focused)
    {
        if (!focused) Input.ReleaseAll();
        CallAll(component => component.ApplicationFocus(focused));
    }

    private void CallAll(Action<Component> tell)
    {
        foreach (var component in FindComponents<Component>())
            if (!component.Destroyed) tell(component);
    }

    /// <summary>Ends the world as the program ends it: calls OnApplicationQuit everywhere, then destroys everything.</summary>
    public void Dispose()
    {
        if (current != this) return;
        Ending = true;
        CallAll(static component => component.ApplicationQuit());
        Input.ReleaseAll(); // else a controller would shake on
        while (Scenes.Loaded.Count > 0) Scenes.End(Scenes.Loaded[^1]);
        Scenes.End(Scenes.Persistent);
        Routines.StopAll();
        Web.Dispose();
        current = null;
    }

    /// <summary>Logs what game code threw, and where.</summary>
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
