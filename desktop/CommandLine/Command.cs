namespace Desktop;

/// <summary>Something the program does when its name is the first word after it. To add one, write a class and list it in <see cref="Commands"/>.</summary>
public abstract class Command
{
    public abstract string Name { get; }

    /// <summary>One line for the list of commands.</summary>
    public abstract string Summary { get; }

    /// <summary>Words that may follow without a name of their own, as they stand in the help: "SHEET FILE.png".</summary>
    public virtual string Operands => "";

    public virtual IReadOnlyList<Option> Options => [];

    /// <summary>What the help adds below the options.</summary>
    public virtual string Notes => "";

    /// <summary>Does the work and gives the exit code. An error in the log makes the program fail by itself.</summary>
    public abstract int Run(Arguments arguments);
}

/// <param name="Values">The form of what follows the name ("WIDTHxHEIGHT"); empty for a mere switch.</param>
/// <param name="Many">May be given more than once.</param>
public sealed record Option(string Name, string Values, string Help, bool Many = false)
{
    public override string ToString() => Values == "" ? $"--{Name}" : $"--{Name} {Values}";
}

/// <summary>What was typed is wrong; the message says how it would be right.</summary>
public sealed class UsageException(string message) : Exception(message);
