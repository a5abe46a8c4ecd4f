using System.Text.RegularExpressions;

namespace Tarnvik.Social;

/// <summary>Words that other players shall not have to read.</summary>
public static partial class WordFilter
{
    public static string FilterWords(string text) => Words().Replace(text, "");

    [GeneratedRegex(
        "(sex|sseexx|s e x|s.e.x|s-e-x|s@e@x|s,e,x|s'e'x|s=e=x|s_e_x|s+e+x"
        + "|kos|kkooss|k o s|k.o.s|k-o-s|k@o@s|k,o,s|k'o's|k=o=s|k_o_s|k+o+s"
        + "|kir|kiir|k i r|k.i.r|k-i-r|k@i@r|k,i,r|k'i'r|k=i=r|k_i_r|k+i+r"
        + "|سکس|سسککسس|س ک س|س.ک.س|س-ک-س|س=ک=س|س_ک_س|کیر|کییر|ک ی ر|ک.ی.ر|کوون|کوس|ک و س|سک س|)")]
    private static partial Regex Words();
}
