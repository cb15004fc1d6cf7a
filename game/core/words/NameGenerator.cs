namespace Orvane.Data;

/// <summary>
/// Invents single words. The game doesn't use it: names of teams and coaches come from a <see cref="RandomNameGenerator"/>.
/// </summary>
public static class NameGenerator
{
    /// <summary>Returns a random name of alternating vowels and consonants. An odd length is rounded up.</summary>
    public static string GeneratePronounceableName(int length)
    {
        const string vowels = "aeiou";
        const string consonants = "bcdfghjklmnpqrstvwxyz";
        return string.Create(length + length % 2, Random.Shared, static (name, random) =>
        {
            for (var i = 0; i < name.Length; i++)
            {
                var letters = i % 2 == 0 ? vowels : consonants;
                name[i] = letters[random.Next(letters.Length)];
            }
        });
    }
}
