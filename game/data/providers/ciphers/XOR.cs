namespace Orvane.Data.Cryptography;

/// <summary>Scrambles a text so that nobody reads it in passing. It keeps no secret from anybody who means to know it.</summary>
public static class XOR
{
    /// <summary>Done twice with the same key, it gives the text back.</summary>
    public static string EncryptDecrypt(string input, string key)
    {
        if (key == "") throw new ArgumentException("The key is empty.", nameof(key));
        return string.Create(input.Length, (input, key), static (output, texts) =>
        {
            for (var i = 0; i < output.Length; i++) output[i] = (char)(texts.input[i] ^ texts.key[i % texts.key.Length]);
        });
    }
}
