namespace Orvane.Data.Cryptography;

public enum DataEncryptionMethod { NoEncryption = 0, XOR = 1, AES = 2 }
