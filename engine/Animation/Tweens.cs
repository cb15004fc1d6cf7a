using System.Numerics;

namespace Engine;

/// <summary>
/// Starts changes over time: <c>World.Tweens.Move(card, place, 0.3f).Ease(Curve.OutBack)</c>. They are updated in each frame before
/// OnLateFrame, and routines can wait for them.
/// </summary>
public sealed class Tweens
{
    private readonly Clock clock;
    private readonly List<Tween> running = [];

    internal Tweens(Clock clock) => this.clock = clock;

    /// <summary>Changes a number from one value to another, and passes it to <paramref name="show"/> each frame.</summary>
    public ValueTween Value(EngineObject owner, float from, float to, float seconds, Action<float> show) =>
        Add(owner, seconds, () => share => show(float.Lerp(from, to, share)));

    /// <summary>Moves an object to a position relative to its parent.</summary>
    public ValueTween Move(Transform thing, Vector3 to, float seconds) => Add(thing.Object, seconds, () =>
    {
        var from = thing.LocalPosition;
        return share => thing.LocalPosition = Vector3.Lerp(from, to, share);
    });

    /// <summary>Moves a part of the interface to a position relative to its anchors.</summary>
    public ValueTween MoveAnchored(RectTransform thing, Vector2 to, float seconds) => Add(thing.Object, seconds, () =>
    {
        var from = thing.AnchoredPosition;
        return share => thing.AnchoredPosition = Vector2.Lerp(from, to, share);
    });

    public ValueTween Scale(Transform thing, Vector3 to, float seconds) => Add(thing.Object, seconds, () =>
    {
        var from = thing.LocalScale;
        return share => thing.LocalScale = Vector3.Lerp(from, to, share);
    });

    public ValueTween Scale(Transform thing, float to, float seconds) => Scale(thing, new Vector3(to), seconds);

    /// <summary>Scales an object up from 0 to full size, with a little overshoot.</summary>
    public ValueTween PopUp(Transform thing, float seconds)
    {
        thing.LocalScale = Vector3.Zero;
        return Scale(thing, 1, seconds).Ease(Curve.OutBack);
    }

    /// <summary>Enlarges an object for a moment, then returns it to full size. The value 0.1 enlarges it by 10 %.</summary>
    public ValueTween Pulse(Transform thing, float by, float seconds) =>
        Value(thing.Object, 0, by, seconds, more => thing.LocalScale = new Vector3(1 + more)).Ease(Curve.Punch);

    /// <summary>Rotates an object by the given degrees about each axis. They can be more than 360.</summary>
    public ValueTween Turn(Transform thing, Vector3 by, float seconds) => Add(thing.Object, seconds, () =>
    {
        var from = thing.LocalRotation;
        return share => thing.LocalRotation = from * Angles.FromEuler(by * share);
    });

    /// <summary>Changes the opacity, but not the colour.</summary>
    public ValueTween Fade<T>(T thing, float alpha, float seconds) where T : Component, ITinted => Add(thing, seconds, () =>
    {
        var from = thing.Color.A;
        return share => thing.Color = thing.Color.WithAlpha(float.Lerp(from, alpha, share));
    });

    /// <summary>Fades a part of the interface, including all its children.</summary>
    public ValueTween Fade(CanvasGroup group, float alpha, float seconds) => Add(group, seconds, () =>
    {
        var from = group.Alpha;
        return share => group.Alpha = float.Lerp(from, alpha, share);
    });

    /// <summary>Creates an empty sequence, to which tweens can be added.</summary>
    public TweenSequence Sequence(EngineObject owner)
    {
        var sequence = new TweenSequence(owner, clock);
        running.Add(sequence);
        return sequence;
    }

    /// <summary>Cancels the tweens of an object and its components.</summary>
    public void CancelAllOf(SceneObject owner)
    {
        foreach (var tween in running)
            if (ReferenceEquals(tween.OwnerObject, owner)) tween.Cancel();
    }

    private ValueTween Add(EngineObject owner, float seconds, Func<Action<float>> start)
    {
        var tween = new ValueTween(owner, clock, seconds, start);
        running.Add(tween);
        return tween;
    }

    /// <summary>
    /// Cancels the tweens of objects that have become inactive. Endless tweens stay, and so do tweens of objects that haven't been
    /// activated yet.
    /// </summary>
    internal void CancelAllOf(List<SceneObject> switchedOff)
    {
        foreach (var tween in running)
            if (!tween.OwnerObject.ActiveInHierarchy && switchedOff.Contains(tween.OwnerObject)) tween.CancelIfOrphan();
    }

    internal void Advance()
    {
        var count = running.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (tween.InSequence) continue;
            tween.Advance();
            if (!tween.Done) running[kept++] = tween;
        }
        running.RemoveRange(kept, count - kept);
    }
}
