namespace Tarnvik.Net;

/// <summary>The settings of the game as the server sends them. The names are those on the way; what is missing keeps the value here.</summary>
public sealed record SettingsAnswer
{
    /// <summary>Not the same as 0, which is a setting.</summary>
    private const int MissingValue = int.MinValue;

    private const int MaxLength = 200_000, SupportedSchema = 1, MaxLevels = 1_000_000;

    public int schemaVersion = -1;
    public string? status;

    /// <summary>Only the choice of the server is to be taken.</summary>
    public bool routingOnly;

    public int vn_kamtarin = MissingValue, N_marhale_cup = MissingValue, online_status = MissingValue, GrpBattle_status = MissingValue, instaBtnStatus = MissingValue;
    public string? instaDisc;
    public int iranCup_status = MissingValue, ch_big_status = MissingValue, server_num = MissingValue;

    public string? movesStatus, movesRevision;
    public int movesCount = -1;
    public BrenmarRemoteMoves.Entry?[]? moves;

    /// <summary>The settings, if the answer is whole and all of it is sound; null otherwise.</summary>
    public static SettingsAnswer? Parse(string answer)
    {
        if (string.IsNullOrWhiteSpace(answer) || answer.Length > MaxLength) return null;
        var text = answer.Trim().TrimStart('\uFEFF').Trim();
        var isRecord = !text.StartsWith('{');
        var settings = isRecord ? TryLegacy(text) : Json.Read(text, NetJsonContext.Default.SettingsAnswer);
        if (settings == null || !isRecord && settings is not { schemaVersion: SupportedSchema, status: "ok" }) return null;
        return ServerAddress.FindByNumber(settings.server_num) != null && (settings.routingOnly || settings.ValidateGeneral) ? settings : null;
    }

    private bool ValidateGeneral =>
        vn_kamtarin >= 0 && N_marhale_cup is >= 1 and <= MaxLevels && instaDisc != null
        && !Array.Exists([online_status, GrpBattle_status, instaBtnStatus, iranCup_status, ch_big_status], static setting => setting == MissingValue);

    /// <summary>The form of older servers: nine fields, and nothing after them but blanks.</summary>
    private static SettingsAnswer? TryLegacy(string text)
    {
        const int Fields = 9, Announcement = 5;
        var records = text.Split('~');
        var fields = records[0].Split(';');
        if (fields.Length < Fields || !records.Skip(1).Concat(fields.Skip(Fields)).All(string.IsNullOrWhiteSpace)) return null;
        var numbers = new int[Fields];
        for (var i = 0; i < Fields; i++)
        {
            if (i != Announcement && !ServerRecord.TryInt(fields[i], out numbers[i])) return null;
        }
        return new SettingsAnswer
        {
            vn_kamtarin = numbers[0], N_marhale_cup = numbers[1], online_status = numbers[2], GrpBattle_status = numbers[3],
            instaBtnStatus = numbers[4], instaDisc = fields[Announcement],
            iranCup_status = numbers[6], ch_big_status = numbers[7], server_num = numbers[8],
        };
    }
}
