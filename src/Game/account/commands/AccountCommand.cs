using System.Globalization;
using System.Text;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>What support wants done with an account: one record of 9, 16 or 17 fields, read and found sound.</summary>
public sealed class AccountCommand
{
    /// <summary>A token that stands for none.</summary>
    private const string NoToken = "000";

    private const int Plain = 9, WithBoosters = 16, WithNewCode = 17;
    private const int TokenField = 8, LongestCode = 256, LongestToken = 32, Highest = 1_000_000;

    /// <summary>With which the longest season was won: the stairs end at 10, and some counted on.</summary>
    private const int HighestStep = 20;

    /// <summary>The boosters of fields 9 to 15.</summary>
    public static readonly BoostType[] ServerOptionKeys =
    [
        BoostType.ExtraMoves, BoostType.Stripes, BoostType.Bomb, BoostType.ExplodeArea,
        BoostType.FreeMove, BoostType.MulticolorCandy, BoostType.Marmalade,
    ];

    private readonly string[] fields;
    private readonly int[] numbers = new int[WithBoosters];

    private AccountCommand(string record) => fields = record.TrimEnd(';').Split(';');

    /// <summary>Of the player whom it is for.</summary>
    public string Code => fields[0];

    public int Coins => numbers[1];
    public int? Tickets => packOrTiket is >= 61 and <= 70 ? packOrTiket - 60 : null;
    public int? Activation => packOrTiket is >= 681 and <= 689 ? packOrTiket - 680 : null;

    /// <summary>A product of the shop.</summary>
    public int? Pack => packOrTiket is >= 130 and <= 141 ? packOrTiket - 130 : null;

    public int Level => numbers[3];
    public int Cup => numbers[4];
    public int Step => numbers[5];
    public int StepValue => numbers[6];
    public int Lock => numbers[7];

    /// <summary>What is given under one token is given once.</summary>
    public string Token => fields[TokenField];

    public bool HasToken => !string.IsNullOrWhiteSpace(Token) && Token != NoToken;

    /// <summary>Those of which it gives any.</summary>
    public IEnumerable<(BoostType Kind, int Amount)> Boosters =>
        ServerOptionKeys.Zip(numbers[Plain..]).Where(static one => one.Second > 0);

    /// <summary>The code that the player is to have from now on; empty for no change.</summary>
    public string NewCode => fields.Length == WithNewCode ? fields[^1] : "";

    public bool Restores => Level > 0 || Step > 0;

    /// <summary>The one spelling of all records that mean the same: 17 fields, and plain numbers.</summary>
    public string Canonical => string.Join(';', Enumerable.Range(0, WithNewCode).Select(at => at switch
    {
        0 or TokenField => fields[at],
        WithBoosters => NewCode,
        _ => numbers[at].ToString(CultureInfo.InvariantCulture),
    }));

    private int packOrTiket => numbers[2];

    /// <summary>Null for a record that can't be obeyed.</summary>
    /// <param name="fault">Why not. It is for the log, so it repeats nothing of the record.</param>
    public static AccountCommand? Read(string record, out string? fault)
    {
        var command = new AccountCommand(record);
        fault = command.FaultOfForm() ?? command.ReadNumbers() ?? command.FaultOfSense();
        return fault == null ? command : null;
    }

    private static bool IsPlain(string text, int longest) =>
        Encoding.UTF8.GetByteCount(text) <= longest && !text.AsSpan().ContainsAny("|~\r\n");

    private string? FaultOfForm()
    {
        if (fields.Length is not (Plain or WithBoosters or WithNewCode)) return "incomplete or invalid server record.";
        if (!IsPlain(Code, LongestCode) || !IsPlain(Token, LongestToken)) return "code or token too long, or with a separator in it.";
        if (NewCode.Length == 0) return null;
        var isSound = HasToken && Array.TrueForAll([Code, NewCode, Token], UserCtrlAccountIdentity.IsValidCode);
        return isSound ? null : "invalid code_user change or missing command token/domain.";
    }

    private string? ReadNumbers()
    {
        for (var field = 1; field < TokenField; field++)
        {
            if (!Record.TryInt(fields[field], out numbers[field])) return "invalid legacy numeric field.";
        }
        for (var field = Plain; field < Math.Min(fields.Length, WithBoosters); field++)
        {
            if (Record.TryInt(fields[field], out numbers[field]) && numbers[field] >= 0) continue;
            return $"invalid option amount: {ServerOptionKeys[field - Plain]}";
        }
        return null;
    }

    private string? FaultOfSense()
    {
        if (NewCode.Length > 0 && Coins > 0 && Pack != null)
        {
            return "send coin and shop-pack grants in separate commands before changing identity.";
        }
        if (Boosters.Any() && !HasToken) return "an option grant needs a new purchaseTokenQev.";
        if (Level > Highest) return "level out of range.";
        if (Level > 0 && Cup is < 0 or > Highest) return "cup out of range.";
        return Step > HighestStep || Step > 0 && StepValue is < 0 or > Highest ? "challenge step or value out of range." : null;
    }
}

/// <summary>What a command changes. The server reads these bits.</summary>
[Flags]
public enum Effects
{
    None = 0,
    Coins = 1,

    /// <summary>Tickets, the activation value, or a pack.</summary>
    PackOrTicket = 2,
    LevelAndCup = 4 | 8,
    StepAndValue = 16 | 32,
    Lock = 64,

    /// <summary>The other six follow in the order of their fields.</summary>
    FirstBooster = 128,
    Identity = 16384,
}
