using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Kelvara.Persistence;

/// <summary>Encrypts texts that are stored on this device, and signs requests to the web service.</summary>
public static class SecureDataUtility
{
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    // The same for every message, so that previously stored texts can still be decrypted.
    static byte[] IV => Encoding.UTF8.GetBytes(CryptoKeys.Current.TextVector);

    public static string GetEncryptedString(string value) => Convert.ToBase64String(Encrypt(value));

    public static string GetDecryptedString(string? encryptedString) =>
        string.IsNullOrEmpty(encryptedString) ? "" : Decrypt(Convert.FromBase64String(encryptedString));

    public static byte[] Encrypt(string plainText)
    {
        using var aes = CreateCipher();
        return aes.EncryptCbc(Encoding.UTF8.GetBytes(plainText), IV);
    }

    public static string Decrypt(byte[] cipherText)
    {
        using var aes = CreateCipher();
        return Encoding.UTF8.GetString(aes.DecryptCbc(cipherText, IV));
    }

    /// <summary>Returns the timestamp and HMAC signature headers for a request body.</summary>
    public static (string Timestamp, string Signature) SignApiRequest(string jsonPayload, string key)
    {
        string timestamp = Clock.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        byte[] tag = HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes($"{timestamp}.{jsonPayload}"));
        return (timestamp, Convert.ToBase64String(tag));
    }

    static Aes CreateCipher()
    {
        var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(CryptoKeys.Current.TextKey);
        return aes;
    }
}
