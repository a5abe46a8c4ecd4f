using System.Globalization;
using System.Text;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>What support wants done with an account: one record of 9, 16 or 17 fields, read and found sound.</summary>
public sealed class AccountCommand
{
    /// <summary>A token that stands for none.</summary>
    private const string NoTokenMarker = "000";

    private const int BasicFieldCount = 9, FieldCountWithBoosters = 16, FieldCountWithNewCode = 17;
    private const int TokenFieldIndex = 8, MaxCodeBytes = 256, MaxTokenBytes = 32, MaxValue = 1_000_000;

    /// <summary>With which the longest season was won: the stairs end at 10, and some counted on.</summary>
    private const int MaxChallengeStep = 20;

    /// <summary>The boosters of fields 9 to 15.</summary>
    public static readonly BoostType[] ServerOptionKeys =
    [
        BoostType.ExtraMoves, BoostType.Stripes, BoostType.Bomb, BoostType.ExplodeArea,
        BoostType.FreeMove, BoostType.MulticolorCandy, BoostType.Marmalade,
    ];

    private readonly string[] fields;
    private readonly int[] numericFields = new int[FieldCountWithBoosters];

    private AccountCommand(string record) => fields = record.TrimEnd(';').Split(';');

    /// <summary>Of the player whom it is for.</summary>
    public string PlayerCode => fields[0];

    public int Coins => numericFields[1];
    public int? Tickets => packOrTiket is >= 61 and <= 70 ? packOrTiket - 60 : null;
    public int? ActivationValue => packOrTiket is >= 681 and <= 689 ? packOrTiket - 680 : null;

    /// <summary>A product of the shop.</summary>
    public int? ShopPackIndex => packOrTiket is >= 130 and <= 141 ? packOrTiket - 130 : null;

    public int Level => numericFields[3];
    public int CupStep => numericFields[4];
    public int ChallengeStep => numericFields[5];
    public int ChallengeStepValue => numericFields[6];
    public int LockState => numericFields[7];

    /// <summary>What is given under one token is given once.</summary>
    public string Token => fields[TokenFieldIndex];

    public bool HasToken => !string.IsNullOrWhiteSpace(Token) && Token != NoTokenMarker;

    /// <summary>Those of which it gives any.</summary>
    public IEnumerable<(BoostType Kind, int Amount)> Boosters =>
        ServerOptionKeys.Zip(numericFields[BasicFieldCount..]).Where(static one => one.Second > 0);

    /// <summary>The code that the player is to have from now on; empty for no change.</summary>
    public string NewPlayerCode => fields.Length == FieldCountWithNewCode ? fields[^1] : "";

    public bool RestoresProgress => Level > 0 || ChallengeStep > 0;

    /// <summary>The one spelling of all records that mean the same: 17 fields, and plain numbers.</summary>
    public string CanonicalText => string.Join(';', Enumerable.Range(0, FieldCountWithNewCode).Select(at => at switch
    {
        0 or TokenFieldIndex => fields[at],
        FieldCountWithBoosters => NewPlayerCode,
        _ => numericFields[at].ToString(CultureInfo.InvariantCulture),
    }));

    private int packOrTiket => numericFields[2];

    /// <summary>Null for a record that can't be obeyed.</summary>
    /// <param name="fault">Why not. It is for the log, so it repeats nothing of the record.</param>
    public static AccountCommand? Parse(string record, out string? fault)
    {
        var command = new AccountCommand(record);
        fault = command.FindFormatError() ?? command.ParseNumbers() ?? command.FindValueError();
        return fault == null ? command : null;
    }

    private static bool IsShortAndUnseparated(string text, int longest) =>
        Encoding.UTF8.GetByteCount(text) <= longest && !text.AsSpan().ContainsAny("|~\r\n");

    private string? FindFormatError()
    {
        if (fields.Length is not (BasicFieldCount or FieldCountWithBoosters or FieldCountWithNewCode)) return "incomplete or invalid server record.";
        if (!IsShortAndUnseparated(PlayerCode, MaxCodeBytes) || !IsShortAndUnseparated(Token, MaxTokenBytes)) return "code or token too long, or with a separator in it.";
        if (NewPlayerCode.Length == 0) return null;
        var isSound = HasToken && Array.TrueForAll([PlayerCode, NewPlayerCode, Token], UserCtrlAccountIdentity.IsValidCode);
        return isSound ? null : "invalid code_user change or missing command token/domain.";
    }

    private string? ParseNumbers()
    {
        for (var field = 1; field < TokenFieldIndex; field++)
        {
            if (!ServerRecord.TryInt(fields[field], out numericFields[field])) return "invalid legacy numeric field.";
        }
        for (var field = BasicFieldCount; field < Math.Min(fields.Length, FieldCountWithBoosters); field++)
        {
            if (ServerRecord.TryInt(fields[field], out numericFields[field]) && numericFields[field] >= 0) continue;
            return $"invalid option amount: {ServerOptionKeys[field - BasicFieldCount]}";
        }
        return null;
    }

    private string? FindValueError()
    {
        if (NewPlayerCode.Length > 0 && Coins > 0 && ShopPackIndex != null)
        {
            return "send coin and shop-pack grants in separate commands before changing identity.";
        }
        if (Boosters.Any() && !HasToken) return "an option grant needs a new purchaseTokenQev.";
        if (Level > MaxValue) return "level out of range.";
        if (Level > 0 && CupStep is < 0 or > MaxValue) return "cup out of range.";
        return ChallengeStep > MaxChallengeStep || ChallengeStep > 0 && ChallengeStepValue is < 0 or > MaxValue ? "challenge step or value out of range." : null;
    }
}

/// <summary>What a command changes. The server reads these bits.</summary>
[Flags]
public enum CommandEffects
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
