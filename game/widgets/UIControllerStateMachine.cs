using System.Diagnostics.CodeAnalysis;

namespace Orvane.UI;

/// <summary>
/// What panels expect of their animation: it begins with "Init", and has the states "Show" and "Hide", which it also enters when it is asked to by
/// those names. It may go on with "OnShow".
/// </summary>
public static class UIControllerStateMachine
{
    /// <summary>Tells a panel when its animation begins, and when it has come or gone.</summary>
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

    /// <summary>What a panel can't do without. If it was forgotten, the log says so, and the game goes on.</summary>
    public static bool TryGetComponent<T>(this SceneObject panel, [NotNullWhen(true)] out T? component) where T : class
    {
        component = panel.GetComponent<T>();
        if (component is null) EngineLog.Error($"{panel.Name} missing script: {typeof(T).Name}");
        return component is not null;
    }
}
