using System.Security.Cryptography;
using System.Text;

namespace Tarnvik.Minigames;

/// <summary>SHA-256 of a text in hexadecimal digits. Stored keys and file names hang on the case.</summary>
public static class Digest
{
    public static string Upper(string text) => Convert.ToHexString(Of(text));

    public static string Lower(string text) => Convert.ToHexStringLower(Of(text));

    private static byte[] Of(string text) => SHA256.HashData(Encoding.UTF8.GetBytes(text));
}
