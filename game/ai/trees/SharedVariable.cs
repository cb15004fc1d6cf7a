namespace FumbleStar;

/// <summary>Base of the variables that the tasks of one tree share. It allows access without knowing the type of the value.</summary>
public abstract class SharedVariable
{
    /// <summary>Restores the value that the variable had when the tree was created.</summary>
    internal abstract void Reset();

    /// <summary>Copies the value of another variable of the same type.</summary>
    internal abstract void CopyFrom(SharedVariable other);

    /// <summary>Sets the value. Returns false if the new value has another type than the variable.</summary>
    internal abstract bool Set(object value);
}

/// <summary>
/// A setting or result of a task: either a constant, or a variable that other tasks of the tree use as well. It converts to the value
/// itself, as in <c>if (distance &lt; evadeDistance)</c>. Results are written to <see cref="Value"/>.
/// </summary>
public sealed class Shared<T> : SharedVariable
{
    private readonly T initialValue;

    /// <summary>Creates a variable with the value null, 0 or false.</summary>
    public Shared() : this(default!) { }

    public Shared(T value) => Value = initialValue = value;

    public T Value;

    internal override void Reset() => Value = initialValue;
    internal override void CopyFrom(SharedVariable other) => Value = ((Shared<T>)other).Value;

    internal override bool Set(object value)
    {
        if (value is not T fitting) return false;
        Value = fitting;
        return true;
    }

    public static implicit operator Shared<T>(T value) => new(value);
    public static implicit operator T(Shared<T> shared) => shared.Value;

    public override string ToString() => $"{Value}";
}
