namespace Engine;

/// <summary>Thrown for a file that a later version of the game has written. This version would lose data that it can't read.</summary>
public sealed class NewerFileException(string path) : Exception($"{path} was written by a newer version of the game.");
