using System.Security.Cryptography;
using System.Text;
using Kelvara.Persistence;

namespace Kelvara.Tests.Persistence;

public sealed class SecureDataTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kelvara-keys").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("")]
    [InlineData("{ \"score\": 12 }")]
    [InlineData("Ragnhild Ægir 🔥")]
    public void A_text_comes_back_from_its_encrypted_form(string text)
    {
        string hidden = SecureDataUtility.GetEncryptedString(text);
        Assert.Equal(hidden, SecureDataUtility.GetEncryptedString(text));
        Assert.Equal(text, SecureDataUtility.GetDecryptedString(hidden));
        Assert.Equal("", SecureDataUtility.GetDecryptedString(""));
        Assert.ThrowsAny<FormatException>(() => SecureDataUtility.GetDecryptedString("§"));
    }

    [Fact]
    public void A_signature_covers_the_time_and_the_body()
    {
        string key = new('a', 64);
        var (time, signature) = SecureDataUtility.SignApiRequest("{}", key);
        Assert.Equal(Convert.ToBase64String(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(time + ".{}"))), signature);
        Assert.InRange(long.Parse(time), 1_700_000_000, 9_999_999_999);
    }

    [Fact]
    public void A_missing_save_key_stops_the_start()
    {
        SafeFile.Write(Path.Combine(folder, "keys.json"), """{ "textKey": "0123456789abcdef" }""");
        Assert.DoesNotContain("0123456789abcdef", Assert.Throws<InvalidDataException>(() => CryptoKeys.Load(folder)).Message);
    }
}
