using Tarnvik.Account;

namespace Tarnvik.Server;

/// <summary>
/// Sends commands from support that change a player's account. Each line of the file "commands.txt" in the server's data folder is a command.
/// It is sent until the game confirms it or the line is deleted. A "*" in place of the player's code stands for any player.
/// </summary>
public sealed class AccountCommandService : ServiceBase
{
    private const string CommandFileName = "commands.txt", AnyPlayerCode = "*";

    private readonly CommandBook data;

    public AccountCommandService(ServerState state) : base(state)
    {
        data = state.GetOrCreateData<CommandBook>();
        AddRequestHandler(Endpoints.UserCtrlURL, request => string.Concat(FindPendingRecords(request["code_user"]).Select(static record => record + "~")));
        // This older request confirms a command without saying which one. Apply it to the first command that gives the player a product from the shop. The
        // others stay pending.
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

    /// <summary>Commands in addition to those in the file. They are the only ones if the server has no data folder.</summary>
    public List<string> ExtraCommandLines => data.Given;

    /// <summary>Returns the commands that this player's game hasn't confirmed yet.</summary>
    public string[] FindPendingRecords(string playerCode) => Array.ConvertAll(FindPendingCommands(playerCode), static command => command.Record);

    private PendingCommand[] FindPendingCommands(string playerCode) =>
    [
        .. from line in ExtraCommandLines.Concat(State.ReadTextFile(CommandFileName).Split('\n')).Select(static line => line.Trim()).Except(data.Done)
           let commandPlayerCode = GetPlayerCode(line)
           where commandPlayerCode == playerCode || commandPlayerCode == AnyPlayerCode
           select new PendingCommand(line, playerCode + line[commandPlayerCode.Length..]),
    ];

    private IEnumerable<string> FindPendingLines(string playerCode, Func<AccountCommand, bool> isMatch) =>
        FindPendingCommands(playerCode).Where(command => command.Matches(isMatch)).Select(static command => command.Line);

    /// <summary>
    /// Changes a player's code if a pending command allows it. Also returns true if the code was changed before, because the game may repeat the request.
    /// </summary>
    private bool ChangePlayerCode(string oldCode, string newCode, string token)
    {
        var codeChange = string.Join(';', oldCode, newCode, token);
        if (data.Moves.Contains(codeChange)) return true;
        var hasPendingCommand = FindPendingLines(oldCode, command => command.NewPlayerCode == newCode && command.GrantToken == token).Any();
        if (!hasPendingCommand || State.FindPlayer(newCode) is { IsSimulated: true }) return false;
        data.Moves.Add(codeChange);
        // If a player is already registered with the new code, the command restores that account, so leave it as it is.
        if (State.FindPlayer(newCode) is { IsStranger: false } || State.FindPlayer(oldCode) is not { } player) return true;
        State.RemovePlayer(player);
        player.Code = newCode;
        State.AddPlayer(player);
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
