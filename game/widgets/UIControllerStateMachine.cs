using System.Diagnostics.CodeAnalysis;

namespace Orvane.UI;

/// <summary>
/// Connects a <see cref="UIController"/> to its animation. The state machine begins with "Init", and has states and triggers named "Show"
/// and "Hide". "Show" may lead on to "OnShow".
/// </summary>
public static class UIControllerStateMachine
{
    /// <summary>
    /// Shows or hides the panel at the start if showOnWake or hideOnWake is set. Calls OnShow or OnHide whenever the animation "Show" or
    /// "Hide" has ended.
    /// </summary>
    internal static void Follow(Animator animator, UIController panel)
    {
        animator.StateEntered.Add(state =>
        {
            if (state != "Init") return;
            if (panel.showOnWake) panel.Show();
            else if (panel.hideOnWake) panel.Hide();
        });
        animator.StateEnded.Add(state =>
        {
            if (state == "Show") panel.OnShow();
            else if (state == "Hide") panel.OnHide();
        });
    }

    /// <summary>Gets a component that a panel needs. Logs an error if it is missing.</summary>
    public static bool TryGetComponent<T>(this SceneObject panel, [NotNullWhen(true)] out T? component) where T : class
    {
        component = panel.GetComponent<T>();
        if (component is null) EngineLog.Error($"{panel.Name} missing script: {typeof(T).Name}");
        return component is not null;
    }
}
