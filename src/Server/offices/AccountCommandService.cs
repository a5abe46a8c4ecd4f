using Tarnvik.Account;

namespace Tarnvik.Server;

/// <summary>
/// Commands from support that change a player's account. They are the lines of "commands.txt" in the town's folder. Each is sent until the
/// game confirms it or the line is deleted. A "*" in place of the player's code stands for any player.
/// </summary>
public sealed class AccountCommandService : TownService
{
    private const string CommandFileName = "commands.txt", AnyPlayerCode = "*";

    private readonly CommandBook data;

    public AccountCommandService(Town town) : base(town)
    {
        data = town.GetOrCreateData<CommandBook>();
        AddRequestHandler(Endpoints.UserCtrlURL, request => string.Concat(FindPendingRecords(request["code_user"]).Select(static record => record + "~")));
        // This older confirmation doesn't name a command. It counts for one command with a pack, and the others stay pending.
        AddHandlerWithoutResponse(Endpoints.updateUserCtrlURL, request =>
            data.Done.AddRange(FindPendingLines(request["code_user"], static command => command.ShopProductIndex != null).Take(1)));
        AddRequestHandler(Endpoints.updateUserCtrl6, request =>
        {
            data.Done.AddRange(FindPendingLines(GetPlayerCode(request["record"]), command => command.CanonicalRecord == request["record"]));
            return "OK;" + request["receipt_key"];
        });
        AddRequestHandler(Endpoints.updateUserCtrlCodeUser, request =>
            ChangePlayerCode(request["code_user"], request["code_user_new"], request["purchaseTokenQev"]) ? "OK;" + request["purchaseTokenQev"] : "STALE");
    }

    /// <summary>The code of the player whose account a command changes.</summary>
    public static string GetPlayerCode(string commandRecord) => commandRecord.Split(';')[0];

    /// <summary>More command lines, for a server without a folder.</summary>
    public List<string> ExtraCommandLines => data.Given;

    /// <summary>The commands that this player's game hasn't confirmed yet.</summary>
    public string[] FindPendingRecords(string playerCode) => Array.ConvertAll(FindPendingCommands(playerCode), static command => command.Record);

    private PendingCommand[] FindPendingCommands(string playerCode) =>
    [
        .. from line in ExtraCommandLines.Concat(Town.ReadTextFile(CommandFileName).Split('\n')).Select(static line => line.Trim()).Except(data.Done)
           let commandPlayerCode = GetPlayerCode(line)
           where commandPlayerCode == playerCode || commandPlayerCode == AnyPlayerCode
           select new PendingCommand(line, playerCode + line[commandPlayerCode.Length..]),
    ];

    private IEnumerable<string> FindPendingLines(string playerCode, Func<AccountCommand, bool> isMatch) =>
        FindPendingCommands(playerCode).Where(command => command.Matches(isMatch)).Select(static command => command.Line);

    /// <summary>
    /// Changes a player's code if a pending command says so. Also true if that was done before, as the game may repeat the request.
    /// </summary>
    private bool ChangePlayerCode(string oldCode, string newCode, string token)
    {
        var codeChange = string.Join(';', oldCode, newCode, token);
        if (data.Moves.Contains(codeChange)) return true;
        var hasPendingCommand = FindPendingLines(oldCode, command => command.NewPlayerCode == newCode && command.GrantToken == token).Any();
        if (!hasPendingCommand || Town.FindPlayer(newCode) is { IsResident: true }) return false;
        data.Moves.Add(codeChange);
        // If the new code already has an account, the player wants that one back, so leave it as it is.
        if (Town.FindPlayer(newCode) is { IsStranger: false } || Town.FindPlayer(oldCode) is not { } player) return true;
        Town.RemovePlayer(player);
        player.Code = newCode;
        Town.AddPlayer(player);
        return true;
    }

    private sealed record PendingCommand(string Line, string Record)
    {
        public bool Matches(Func<AccountCommand, bool> isMatch) => AccountCommand.Parse(Record, out _) is { } command && isMatch(command);
    }

    internal sealed class CommandBook
    {
        public List<string> Given { get; } = [];
        public List<string> Done { get; } = [];
        public List<string> Moves { get; } = [];
    }
}
