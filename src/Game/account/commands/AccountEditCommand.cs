using System.Globalization;
using System.Text;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>A command from customer support that changes a player's account. Its format has been checked, but not whether it is for this player.</summary>
public sealed class AccountEditCommand
{
    private const string NoCommandIdMarker = "000";

    private const int MinFieldCount = 9, FieldCountWithBoosters = 16, FieldCountWithNewCode = 17;
    private const int CommandIdFieldIndex = 8, MaxCodeBytes = 256, MaxCommandIdBytes = 32, MaxValue = 1_000_000;

    /// <summary>The challenge now has 10 steps, but the game still accepts the higher steps of older seasons.</summary>
    private const int MaxChallengeStep = 20;

    /// <summary>
    /// The boosters that customer support can give to a player. Their order matches fields 9 to 15 of the command, which contain the amounts.
    /// </summary>
    public static readonly BoostType[] ServerOptionKeys =
    [
        BoostType.ExtraMoves, BoostType.Stripes, BoostType.Bomb, BoostType.ExplodeArea,
        BoostType.FreeMove, BoostType.MulticolorCandy, BoostType.Marmalade,
    ];

    private readonly string[] fields;
    private readonly int[] numericFields = new int[FieldCountWithBoosters];

    private AccountEditCommand(string record) => fields = record.TrimEnd(';').Split(';');

    /// <summary>The ID of the player whose account the command changes.</summary>
    public string PlayerCode => fields[0];

    public int CoinsToGive => numericFields[1];
    public int? TicketCountToSet => packOrTiket is >= 61 and <= 70 ? packOrTiket - 60 : null;
    public int? PreviousSeasonStepToSet => packOrTiket is >= 681 and <= 689 ? packOrTiket - 680 : null;

    public int? FreeProductIndex => packOrTiket is >= 130 and <= 141 ? packOrTiket - 130 : null;

    public int Level => numericFields[3];
    public int CupRoundToSet => numericFields[4];
    public int ChallengeStepToSet => numericFields[5];
    public int ChallengeProgressToSet => numericFields[6];
    public int AccountLockFlagToSet => numericFields[7];

    /// <summary>Identifies the command. If the same command arrives again, its ID shows that the player already has the gifts.</summary>
    public string CommandId => fields[CommandIdFieldIndex];

    public bool HasCommandId => !string.IsNullOrWhiteSpace(CommandId) && CommandId != NoCommandIdMarker;

    public IEnumerable<(BoostType Kind, int Amount)> BoostersToGive =>
        ServerOptionKeys.Zip(numericFields[MinFieldCount..]).Where(static candidate => candidate.Second > 0);

    public string NewPlayerCode => fields.Length == FieldCountWithNewCode ? fields[^1] : "";

    public bool ShouldRestoreProgress => Level > 0 || ChallengeStepToSet > 0;

    /// <summary>The command as text in a uniform format, so that commands with the same meaning can be compared.</summary>
    public string NormalizedCommandText => string.Join(';', Enumerable.Range(0, FieldCountWithNewCode).Select(fieldIndex => fieldIndex switch
    {
        0 or CommandIdFieldIndex => fields[fieldIndex],
        FieldCountWithBoosters => NewPlayerCode,
        _ => numericFields[fieldIndex].ToString(CultureInfo.InvariantCulture),
    }));

    private int packOrTiket => numericFields[2];

    /// <summary>Reads a command. Returns null if it is invalid.</summary>
    /// <param name="error">The reason why the command is invalid. It contains no values from the command, because it is written to the log.</param>
    public static AccountEditCommand? Parse(string record, out string? error)
    {
        var command = new AccountEditCommand(record);
        error = command.FindFormatError() ?? command.ParseNumbersAndFindError() ?? command.FindValueError();
        return error == null ? command : null;
    }

    private static bool IsValidTextField(string text, int maxBytes) =>
        Encoding.UTF8.GetByteCount(text) <= maxBytes && !text.AsSpan().ContainsAny("|~\r\n");

    private string? FindFormatError()
    {
        if (fields.Length is not (MinFieldCount or FieldCountWithBoosters or FieldCountWithNewCode)) return "incomplete or invalid server record.";
        if (!IsValidTextField(PlayerCode, MaxCodeBytes) || !IsValidTextField(CommandId, MaxCommandIdBytes))
            return "code or token too long, or with a separator in it.";
        if (NewPlayerCode.Length == 0) return null;
        var isValid = HasCommandId && Array.TrueForAll([PlayerCode, NewPlayerCode, CommandId], UserCtrlAccountIdentity.IsValidCode);
        return isValid ? null : "invalid code_user change or missing command token/domain.";
    }

    private string? ParseNumbersAndFindError()
    {
        for (var fieldIndex = 1; fieldIndex < CommandIdFieldIndex; fieldIndex++)
        {
            if (!ServerResponseRecord.TryParseInt(fields[fieldIndex], out numericFields[fieldIndex])) return "invalid legacy numeric field.";
        }
        for (var fieldIndex = MinFieldCount; fieldIndex < Math.Min(fields.Length, FieldCountWithBoosters); fieldIndex++)
        {
            if (ServerResponseRecord.TryParseInt(fields[fieldIndex], out numericFields[fieldIndex]) && numericFields[fieldIndex] >= 0) continue;
            return $"invalid option amount: {ServerOptionKeys[fieldIndex - MinFieldCount]}";
        }
        return null;
    }

    private string? FindValueError()
    {
        if (NewPlayerCode.Length > 0 && CoinsToGive > 0 && FreeProductIndex != null)
        {
            return "send coin and shop-pack grants in separate commands before changing identity.";
        }
        if (BoostersToGive.Any() && !HasCommandId) return "an option grant needs a new purchaseTokenQev.";
        if (Level > MaxValue) return "level out of range.";
        if (Level > 0 && CupRoundToSet is < 0 or > MaxValue) return "cup out of range.";
        return ChallengeStepToSet > MaxChallengeStep || ChallengeStepToSet > 0 && ChallengeProgressToSet is < 0 or > MaxValue
            ? "challenge step or value out of range."
            : null;
    }
}

/// <summary>The parts of an account that customer support can change. The server reads these bits, so their values must stay the same.</summary>
[Flags]
public enum AccountChanges
{
    None = 0,
    Coins = 1,

    /// <summary>This bit stands for three things: the number of tickets, a free shop product (pack), and the challenge step of the previous season.</summary>
    PackOrTicket = 2,
    LevelAndCup = 4 | 8,
    StepAndValue = 16 | 32,
    Lock = 64,

    /// <summary>
    /// Set if the command gives the player the first booster in <see cref="AccountEditCommand.ServerOptionKeys"/>. The next six bits stand for the other
    /// boosters in this list.
    /// </summary>
    FirstBooster = 128,
    Identity = 16384,
}
