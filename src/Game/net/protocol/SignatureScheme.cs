using System.Text;
using Org.BouncyCastle.Crypto;
using Org.BouncyCastle.Crypto.Digests;
using Org.BouncyCastle.Crypto.Macs;
using Org.BouncyCastle.Crypto.Parameters;

namespace Tarnvik.Net;

public enum SignatureMethod
{
    None,

    /// <summary>An MD5 hash of the request's signed values followed by a secret key, without separators.</summary>
    Md5,

    /// <summary>Like <see cref="Md5"/>, but with a "|" after each of the request's values.</summary>
    Md5WithBars,

    /// <summary>A SHA-256 hash of the signed values, with a "|" after each, followed by the secret key that signs the player's progress.</summary>
    Sha256,

    /// <summary>Like <see cref="Md5"/>, but with the secret key for leaderboard scores.</summary>
    ScoreMd5,

    /// <summary>The HMAC-SHA256 of the request's signed value, computed with the secret key that signs the player's progress.</summary>
    HmacSha256,
}

/// <summary>Describes how a request is signed. The values must be signed before they are escaped for the URL.</summary>
/// <param name="ValueNames">The names of the signed parameters. "aux1" to "aux5" stand for auxiliary keys from the settings.</param>
public sealed record SignatureScheme(SignatureMethod Method, params string[] ValueNames)
{
    public static readonly SignatureScheme None = new(SignatureMethod.None);

    public string ComputeSignature(Func<string, string> getValue, ServerSettings settings)
    {
        var parts = Array.ConvertAll(
            ValueNames, part => part.StartsWith("aux", StringComparison.Ordinal) ? settings.GetAuxiliarySigningKey(part[^1] - '0') : getValue(part));
        var joined = string.Concat(parts);
        var barred = string.Concat(parts.Select(static part => part + "|"));
        return Method switch
        {
            SignatureMethod.Md5 => Md5Sum(joined + settings.secretKey_group),
            SignatureMethod.Md5WithBars => Md5Sum(barred + settings.secretKey_group),
            SignatureMethod.Sha256 => Sha256Sum(barred + settings.secretKey2),
            SignatureMethod.ScoreMd5 => Md5Sum(joined + settings.secretKey),
            SignatureMethod.HmacSha256 => ComputeHmacSha256(joined, settings.secretKey2),
            _ => "",
        };
    }

    public static string Md5Sum(string text) => ComputeHexDigest(new MD5Digest(), Encoding.UTF8.GetBytes(text));

    public static string Sha256Sum(string text) => Sha256Sum(Encoding.UTF8.GetBytes(text));

    public static string Sha256Sum(ReadOnlySpan<byte> data) => ComputeHexDigest(new Sha256Digest(), data);

    public static string ComputeHmacSha256(string text, string key)
    {
        var mac = new HMac(new Sha256Digest());
        mac.Init(new KeyParameter(Encoding.UTF8.GetBytes(key)));
        mac.BlockUpdate(Encoding.UTF8.GetBytes(text));
        var sum = new byte[mac.GetMacSize()];
        mac.DoFinal(sum);
        return Convert.ToHexStringLower(sum);
    }

    /// <summary>
    /// Returns a hash as hexadecimal digits. Doesn't use the hash functions of .NET, which crash on Linux if no suitable version of OpenSSL is installed.
    /// </summary>
    private static string ComputeHexDigest(IDigest digest, ReadOnlySpan<byte> data)
    {
        digest.BlockUpdate(data);
        var sum = new byte[digest.GetDigestSize()];
        digest.DoFinal(sum);
        return Convert.ToHexStringLower(sum);
    }
}
