/*
 * Turns the server's settings reply into an object, or into null if a check fails. Parse reads
 * text that starts with a brace as JSON and hands other text to TryLegacy, which splits a record
 * at semicolons. Both results then need a server number that ServerAddress knows and, unless
 * routingOnly is set, must pass ValidateGeneral.
 */
namespace Tarnvik.Net;

/// <summary>The game's settings as sent by the server. The field names must match the response.</summary>
public sealed record GameSettingsResponse
{
    /// <summary>The value of a setting that is missing in the response. It can't be 0, because 0 is a valid value of some settings.</summary>
    private const int MissingSettingValue = int.MinValue;

    private const int MaxResponseLength = 200_000, SupportedSchema = 1, MaxLevels = 1_000_000;

    /// <summary>
    /// Differs from SupportedSchema, so JSON without a version is rejected.
    /// </summary>
    public int schemaVersion = -1;
    public string? status;

    /// <summary>If true, the response only changes the server's address, and all other settings in it are ignored.</summary>
    public bool routingOnly;

    public int vn_kamtarin = MissingSettingValue, N_marhale_cup = MissingSettingValue, online_status = MissingSettingValue,
        GrpBattle_status = MissingSettingValue,
        instaBtnStatus = MissingSettingValue;
    public string? instaDisc;
    public int iranCup_status = MissingSettingValue, ch_big_status = MissingSettingValue, server_num = MissingSettingValue;

    public string? movesStatus, movesRevision;
    public int movesCount = -1;
    public BrenmarRemoteMoves.Entry?[]? moves;

    public static GameSettingsResponse? Parse(string response)
    {
        if (string.IsNullOrWhiteSpace(response) || response.Length > MaxResponseLength) return null;
        // Trim doesn't treat the byte order mark as white space, so it is removed separately, and
        // blanks behind it need the second Trim. A mark left in front of the brace would send JSON
        // to TryLegacy.
        var text = response.Trim().TrimStart('\uFEFF').Trim();
        var isRecord = !text.StartsWith('{');
        var settings = isRecord ? TryLegacy(text) : Json.Read(text, NetJsonContext.Default.GameSettingsResponse);
        // A legacy record has no version or status, so only JSON is tested for them.
        if (settings == null || !isRecord && settings is not { schemaVersion: SupportedSchema, status: "ok" }) return null;
        return ServerAddress.FindServerUrl(settings.server_num) != null && (settings.routingOnly || settings.ValidateGeneral) ? settings : null;
    }

    /// <summary>
    /// The lower bounds also reject missing numbers, because int.MinValue is negative. The five
    /// settings in the array may have any other value, even a negative one. An empty instaDisc
    /// passes, but null doesn't.
    /// </summary>
    private bool ValidateGeneral =>
        vn_kamtarin >= 0 && N_marhale_cup is >= 1 and <= MaxLevels && instaDisc != null
        && !Array.Exists([online_status, GrpBattle_status, instaBtnStatus, iranCup_status, ch_big_status], static setting => setting == MissingSettingValue);

    private static GameSettingsResponse? TryLegacy(string text)
    {
        const int FieldCount = 9, AnnouncementIndex = 5;
        var records = text.Split('~');
        var fields = records[0].Split(';');
        // Whatever follows the ninth field must be blank: nine fields and then "; ~" pass, but a
        // tenth field with text gives null.
        if (fields.Length < FieldCount || !records.Skip(1).Concat(fields.Skip(FieldCount)).All(string.IsNullOrWhiteSpace)) return null;
        var numbers = new int[FieldCount];
        for (var i = 0; i < FieldCount; i++)
        {
            // The announcement is text, so numbers[5] stays 0 and isn't read below.
            if (i != AnnouncementIndex && !ServerResponseRecord.TryParseInt(fields[i], out numbers[i])) return null;
        }
        return new GameSettingsResponse
        {
            vn_kamtarin = numbers[0], N_marhale_cup = numbers[1], online_status = numbers[2], GrpBattle_status = numbers[3],
            instaBtnStatus = numbers[4], instaDisc = fields[AnnouncementIndex],
            iranCup_status = numbers[6], ch_big_status = numbers[7], server_num = numbers[8],
        };
    }
}
