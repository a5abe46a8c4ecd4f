using Tarnvik.Account;

namespace Tarnvik.Server;

/// <summary>Sends commands from customer support to the game, for example to give a player a product or a new code.</summary>
public sealed class AccountEditCommandService : LocalServerService
{
    // Each line of this file is a command for one player, or for any player if the line begins with "*".
    // The server sends a command until the game confirms it or its line is deleted.
    private const string CommandFileName = "commands.txt", AnyPlayerCode = "*";

    private readonly CommandBook data;

    public AccountEditCommandService(ServerState state) : base(state)
    {
        data = state.GetOrCreateData<CommandBook>();
        AddRequestHandler(Endpoints.UserCtrlURL, request => string.Concat(GetCommandsToSend(request["code_user"]).Select(static record => record + "~")));
        // This older kind of request doesn't say which command it confirms. Assume the first unconfirmed command that gives the player a shop product.
        AddHandlerWithoutResponse(Endpoints.updateUserCtrlURL, request =>
            data.Done.AddRange(FindUnconfirmedCommandTexts(request["code_user"], static command => command.FreeProductIndex != null).Take(1)));
        AddRequestHandler(Endpoints.updateUserCtrl6, request =>
        {
            data.Done.AddRange(FindUnconfirmedCommandTexts(GetPlayerCode(request["record"]), command => command.NormalizedCommandText == request["record"]));
            return "OK;" + request["receipt_key"];
        });
        AddRequestHandler(Endpoints.updateUserCtrlCodeUser, request =>
            ChangePlayerCode(request["code_user"], request["code_user_new"], request["purchaseTokenQev"]) ? "OK;" + request["purchaseTokenQev"] : "STALE");
    }

    public static string GetPlayerCode(string commandRecord) => commandRecord.Split(';')[0];

    /// <summary>
    /// Commands to send in addition to those in commands.txt. A server without a data folder can't have this file, and sends only these commands.
    /// </summary>
    public List<string> CommandsAddedByTests => data.Given;

    public string[] GetCommandsToSend(string playerCode) => Array.ConvertAll(FindUnconfirmedCommands(playerCode), static command => command.Record);

    private UnconfirmedCommand[] FindUnconfirmedCommands(string playerCode) =>
    [
        .. from line in CommandsAddedByTests.Concat(State.ReadTextFileFromDataFolder(CommandFileName).Split('\n')).Select(static line => line.Trim())
            .Except(data.Done)
           let commandPlayerCode = GetPlayerCode(line)
           where commandPlayerCode == playerCode || commandPlayerCode == AnyPlayerCode
           select new UnconfirmedCommand(line, playerCode + line[commandPlayerCode.Length..]),
    ];

    private IEnumerable<string> FindUnconfirmedCommandTexts(string playerCode, Func<AccountEditCommand, bool> isMatch) =>
        FindUnconfirmedCommands(playerCode).Where(command => command.Matches(isMatch)).Select(static command => command.Line);

    /// <summary>
    /// Changes a player's code if a pending command from customer support asks for this change. If the game repeats the request, returns true again.
    /// </summary>
    private bool ChangePlayerCode(string oldCode, string newCode, string token)
    {
        var codeChange = string.Join(';', oldCode, newCode, token);
        if (data.Moves.Contains(codeChange)) return true;
        var hasPendingCommand = FindUnconfirmedCommandTexts(oldCode, command => command.NewPlayerCode == newCode && command.CommandId == token).Any();
        if (!hasPendingCommand || State.FindPlayer(newCode) is { IsSimulated: true }) return false;
        data.Moves.Add(codeChange);
        // If a registered player already has the new code, keep that player's data. The game then switches to this existing account.
        if (State.FindPlayer(newCode) is { IsStranger: false } || State.FindPlayer(oldCode) is not { } player) return true;
        State.RemovePlayer(player);
        player.Code = newCode;
        State.AddPlayer(player);
        return true;
    }

    private sealed record UnconfirmedCommand(string Line, string Record)
    {
        public bool Matches(Func<AccountEditCommand, bool> isMatch) => AccountEditCommand.Parse(Record, out _) is { } command && isMatch(command);
    }

    internal sealed class CommandBook
    {
        /// <summary>Commands to send in addition to those in commands.txt.</summary>
        public List<string> Given { get; } = [];

        /// <summary>Commands that a client has confirmed. The server doesn't send them again.</summary>
        public List<string> Done { get; } = [];

        /// <summary>Completed changes of player codes, each in the form "old code;new code;command ID".</summary>
        public List<string> Moves { get; } = [];
    }
}
