namespace Orvane.Data.Cryptography;

/// <summary>Scrambles a text so that it can't be read at a glance. This is no protection against attackers.</summary>
public static class XOR
{
    /// <summary>Encrypts or decrypts. Two calls with the same key return the original text.</summary>
    public static string EncryptDecrypt(string input, string key)
    {
        if (key == "") throw new ArgumentException("The key is empty.", nameof(key));
        return string.Create(input.Length, (input, key), static (output, texts) =>
        {
            for (var i = 0; i < output.Length; i++) output[i] = (char)(texts.input[i] ^ texts.key[i % texts.key.Length]);
        });
    }
}

public enum DataEncryptionMethod { NoEncryption = 0, XOR = 1, AES = 2 }
