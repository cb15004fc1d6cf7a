namespace Desktop;

/// <summary>What a program can be told to do by its command line, with the options for it.</summary>
public abstract class Command
{
    public abstract string Name { get; }

    /// <summary>Description of the command in one line, for the list of all commands.</summary>
    public abstract string Summary { get; }

    /// <summary>Required arguments that are not options, as the help shows them, such as "SHEET FILE.png".</summary>
    public virtual string Operands => "";

    public virtual IReadOnlyList<Option> Options => [];

    /// <summary>Text that the help prints below the options.</summary>
    public virtual string Notes => "";

    /// <summary>Runs the command and returns its exit code. If errors were logged, the program exits with 1 instead of 0.</summary>
    public abstract int Run(Arguments arguments);
}

/// <param name="Values">Placeholder for the option's value, such as "WIDTHxHEIGHT"; empty for a flag.</param>
/// <param name="Many">True if the option may be given more than once.</param>
public sealed record Option(string Name, string Values, string Help, bool Many = false)
{
    public override string ToString() => Values == "" ? $"--{Name}" : $"--{Name} {Values}";
}

/// <summary>Thrown if the command line is wrong. The message says what is expected.</summary>
public sealed class UsageException(string message) : Exception(message);
