using System.Globalization;
using System.Text;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>What support wants done with an account: one record of 9, 16 or 17 fields, read and found sound.</summary>
public sealed class AccountCommand
{
    /// <summary>A token that stands for none.</summary>
    private const string NoTokenMarker = "000";

    private const int MinFieldCount = 9, FieldCountWithBoosters = 16, FieldCountWithNewCode = 17;
    private const int TokenFieldIndex = 8, MaxCodeBytes = 256, MaxTokenBytes = 32, MaxValue = 1_000_000;

    /// <summary>With which the longest season was won: the stairs end at 10, and some counted on.</summary>
    private const int MaxTenStepChallengeStep = 20;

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

    public int CoinsToGive => numericFields[1];
    public int? TicketCount => packOrTiket is >= 61 and <= 70 ? packOrTiket - 60 : null;
    public int? PreviousSeasonStep => packOrTiket is >= 681 and <= 689 ? packOrTiket - 680 : null;

    /// <summary>A product of the shop.</summary>
    public int? ShopProductIndex => packOrTiket is >= 130 and <= 141 ? packOrTiket - 130 : null;

    public int Level => numericFields[3];
    public int CupRound => numericFields[4];
    public int TenStepChallengeStep => numericFields[5];
    public int TenStepChallengeProgress => numericFields[6];
    public int LockState => numericFields[7];

    /// <summary>What is given under one token is given once.</summary>
    public string GrantToken => fields[TokenFieldIndex];

    public bool HasGrantToken => !string.IsNullOrWhiteSpace(GrantToken) && GrantToken != NoTokenMarker;

    /// <summary>Those of which it gives any.</summary>
    public IEnumerable<(BoostType Kind, int Amount)> GivenBoosters =>
        ServerOptionKeys.Zip(numericFields[MinFieldCount..]).Where(static candidate => candidate.Second > 0);

    /// <summary>The code that the player is to have from now on; empty for no change.</summary>
    public string NewPlayerCode => fields.Length == FieldCountWithNewCode ? fields[^1] : "";

    public bool ShouldRestoreProgress => Level > 0 || TenStepChallengeStep > 0;

    /// <summary>The one spelling of all records that mean the same: 17 fields, and plain numbers.</summary>
    public string CanonicalRecord => string.Join(';', Enumerable.Range(0, FieldCountWithNewCode).Select(fieldIndex => fieldIndex switch
    {
        0 or TokenFieldIndex => fields[fieldIndex],
        FieldCountWithBoosters => NewPlayerCode,
        _ => numericFields[fieldIndex].ToString(CultureInfo.InvariantCulture),
    }));

    private int packOrTiket => numericFields[2];

    /// <summary>Null for a record that can't be obeyed.</summary>
    /// <param name="error">Why not. It is for the log, so it repeats nothing of the record.</param>
    public static AccountCommand? Parse(string record, out string? error)
    {
        var command = new AccountCommand(record);
        error = command.FindFormatError() ?? command.ParseNumbers() ?? command.FindValueError();
        return error == null ? command : null;
    }

    private static bool IsValidTextField(string text, int maxBytes) =>
        Encoding.UTF8.GetByteCount(text) <= maxBytes && !text.AsSpan().ContainsAny("|~\r\n");

    private string? FindFormatError()
    {
        if (fields.Length is not (MinFieldCount or FieldCountWithBoosters or FieldCountWithNewCode)) return "incomplete or invalid server record.";
        if (!IsValidTextField(PlayerCode, MaxCodeBytes) || !IsValidTextField(GrantToken, MaxTokenBytes)) return "code or token too long, or with a separator in it.";
        if (NewPlayerCode.Length == 0) return null;
        var isValid = HasGrantToken && Array.TrueForAll([PlayerCode, NewPlayerCode, GrantToken], UserCtrlAccountIdentity.IsValidCode);
        return isValid ? null : "invalid code_user change or missing command token/domain.";
    }

    private string? ParseNumbers()
    {
        for (var fieldIndex = 1; fieldIndex < TokenFieldIndex; fieldIndex++)
        {
            if (!ServerRecord.TryParseInt(fields[fieldIndex], out numericFields[fieldIndex])) return "invalid legacy numeric field.";
        }
        for (var fieldIndex = MinFieldCount; fieldIndex < Math.Min(fields.Length, FieldCountWithBoosters); fieldIndex++)
        {
            if (ServerRecord.TryParseInt(fields[fieldIndex], out numericFields[fieldIndex]) && numericFields[fieldIndex] >= 0) continue;
            return $"invalid option amount: {ServerOptionKeys[fieldIndex - MinFieldCount]}";
        }
        return null;
    }

    private string? FindValueError()
    {
        if (NewPlayerCode.Length > 0 && CoinsToGive > 0 && ShopProductIndex != null)
        {
            return "send coin and shop-pack grants in separate commands before changing identity.";
        }
        if (GivenBoosters.Any() && !HasGrantToken) return "an option grant needs a new purchaseTokenQev.";
        if (Level > MaxValue) return "level out of range.";
        if (Level > 0 && CupRound is < 0 or > MaxValue) return "cup out of range.";
        return TenStepChallengeStep > MaxTenStepChallengeStep || TenStepChallengeStep > 0 && TenStepChallengeProgress is < 0 or > MaxValue ? "challenge step or value out of range." : null;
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
