using System.Text;
using Org.BouncyCastle.Crypto;
using Org.BouncyCastle.Crypto.Digests;
using Org.BouncyCastle.Crypto.Macs;
using Org.BouncyCastle.Crypto.Parameters;

namespace Tarnvik.Net;

public enum SignatureMethod
{
    None,

    /// <summary>MD5 of the parts and the group key, one after the other.</summary>
    Md5,

    /// <summary>The same with a bar after each part.</summary>
    Md5WithBars,

    /// <summary>SHA-256 of the parts, a bar after each, and the state key.</summary>
    Sha256,

    /// <summary>MD5 of the parts and the key of the scores.</summary>
    ScoreMd5,

    /// <summary>HMAC-SHA256 of the one part with the state key.</summary>
    HmacSha256,
}

/// <summary>How a request proves that it comes from the game. It covers the values as they are, not as they are escaped for the way.</summary>
/// <param name="ValueNames">Names of values of the request, or "aux1" to "aux5" for an auxiliary key.</param>
public sealed record Signature(SignatureMethod Method, params string[] ValueNames)
{
    public static readonly Signature None = new(SignatureMethod.None);

    public string ComputeSignature(Func<string, string> getValue, ServerSettings settings)
    {
        var parts = Array.ConvertAll(ValueNames, part => part.StartsWith("aux", StringComparison.Ordinal) ? settings.GetAuxiliaryKey(part[^1] - '0') : getValue(part));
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

    /// <summary>.NET's own digests need OpenSSL on Linux, and end the game where they find none that they know.</summary>
    private static string ComputeHexDigest(IDigest digest, ReadOnlySpan<byte> data)
    {
        digest.BlockUpdate(data);
        var sum = new byte[digest.GetDigestSize()];
        digest.DoFinal(sum);
        return Convert.ToHexStringLower(sum);
    }
}
