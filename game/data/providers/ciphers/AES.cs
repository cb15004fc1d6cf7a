using System.Security.Cryptography;
using System.Text;

namespace Orvane.Data.Cryptography;

/// <summary>
/// Encrypts with a key that is derived from a password and a salt. The initialization vector has 16 characters. If it or the salt is
/// empty, the value in <see cref="ServiceSettings"/> is used.
/// </summary>
public static class AES
{
    private const int Iterations = 1000;
    private const int KeyBytes = 32;

    public static byte[] EncryptToBytes(byte[] content, string password, string salt = "", string initialVector = "")
    {
        using var aes = CreateAes(password, salt);
        return aes.EncryptCbc(content, VectorBytes(initialVector));
    }

    public static byte[] EncryptToBytes(string text, string password, string salt = "", string initialVector = "") =>
        EncryptToBytes(Encoding.UTF8.GetBytes(text), password, salt, initialVector);

    /// <summary>Encrypts a text, and returns the result as Base64.</summary>
    public static string Encrypt(string text, string password, string salt = "", string initialVector = "") =>
        Convert.ToBase64String(EncryptToBytes(text, password, salt, initialVector));

    public static string Decrypt(byte[] content, string password, string salt = "", string initialVector = "")
    {
        using var aes = CreateAes(password, salt);
        return Encoding.UTF8.GetString(aes.DecryptCbc(content, VectorBytes(initialVector)));
    }

    /// <summary>Decrypts a Base64 text. Also accepts spaces in place of "+", as URLs can change these characters.</summary>
    public static string Decrypt(string text, string password, string salt = "", string initialVector = "") =>
        Decrypt(Convert.FromBase64String(text.Replace(' ', '+')), password, salt, initialVector).TrimEnd('\0');

    private static Aes CreateAes(string password, string salt)
    {
        var aes = Aes.Create();
        var saltBytes = Bytes(salt, ServiceSettings.Current.dataFileSalt);
        aes.Key = Rfc2898DeriveBytes.Pbkdf2(password, saltBytes, Iterations, HashAlgorithmName.SHA1, KeyBytes);
        return aes;
    }

    private static byte[] VectorBytes(string initialVector) => Bytes(initialVector, ServiceSettings.Current.dataFileInitialVector);

    private static byte[] Bytes(string given, string usual) => Encoding.UTF8.GetBytes(given == "" ? usual : given);
}
