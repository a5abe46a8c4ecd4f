using Tarnvik.Account;

namespace Tarnvik.Server;

/// <summary>
/// Commands from support that change a player's account. They are the lines of "commands.txt" in the town's folder. Each is sent until the
/// game confirms it or the line is deleted. A "*" in place of the player's code stands for any player.
/// </summary>
public sealed class AccountCommandService : TownService
{
    private const string FileName = "commands.txt", Anybody = "*";

    private readonly CommandBook data;

    public AccountCommandService(Town town) : base(town)
    {
        data = town.Data<CommandBook>();
        Answer(Endpoints.UserCtrlURL, asked => string.Concat(PendingRecords(asked["code_user"]).Select(static record => record + "~")));
        // This older confirmation doesn't name a command. It counts for one command with a pack, and the others stay pending.
        Receive(Endpoints.updateUserCtrlURL, asked =>
            data.Done.AddRange(PendingLines(asked["code_user"], static command => command.ShopPackIndex != null).Take(1)));
        Answer(Endpoints.updateUserCtrl6, asked =>
        {
            data.Done.AddRange(PendingLines(AddresseeOf(asked["record"]), command => command.CanonicalText == asked["record"]));
            return "OK;" + asked["receipt_key"];
        });
        Answer(Endpoints.updateUserCtrlCodeUser, asked =>
            ChangePlayerCode(asked["code_user"], asked["code_user_new"], asked["purchaseTokenQev"]) ? "OK;" + asked["purchaseTokenQev"] : "STALE");
    }

    /// <summary>The code of the player whose account a command changes.</summary>
    public static string AddresseeOf(string command) => command.Split(';')[0];

    /// <summary>More command lines, for a server without a folder.</summary>
    public List<string> ExtraCommands => data.Given;

    /// <summary>The commands that this player's game hasn't confirmed yet.</summary>
    public string[] PendingRecords(string code) => Array.ConvertAll(PendingCommands(code), static one => one.Record);

    private PendingCommand[] PendingCommands(string code) =>
    [
        .. from line in ExtraCommands.Concat(Town.ReadTextFile(FileName).Split('\n')).Select(static line => line.Trim()).Except(data.Done)
           let whom = AddresseeOf(line)
           where whom == code || whom == Anybody
           select new PendingCommand(line, code + line[whom.Length..]),
    ];

    private IEnumerable<string> PendingLines(string code, Func<AccountCommand, bool> test) =>
        PendingCommands(code).Where(one => one.Matches(test)).Select(static one => one.Line);

    /// <summary>
    /// Changes a player's code if a pending command says so. Also true if that was done before, as the game may repeat the request.
    /// </summary>
    private bool ChangePlayerCode(string from, string to, string token)
    {
        var move = string.Join(';', from, to, token);
        if (data.Moves.Contains(move)) return true;
        var isWanted = PendingLines(from, command => command.NewPlayerCode == to && command.Token == token).Any();
        if (!isWanted || Town.Find(to) is { IsResident: true }) return false;
        data.Moves.Add(move);
        // If the new code already has an account, the player wants that one back, so leave it as it is.
        if (Town.Find(to) is { IsStranger: false } || Town.Find(from) is not { } player) return true;
        Town.Remove(player);
        player.Code = to;
        Town.Add(player);
        return true;
    }

    private sealed record PendingCommand(string Line, string Record)
    {
        public bool Matches(Func<AccountCommand, bool> test) => AccountCommand.Parse(Record, out _) is { } command && test(command);
    }

    internal sealed class CommandBook
    {
        public List<string> Given { get; } = [];
        public List<string> Done { get; } = [];
        public List<string> Moves { get; } = [];
    }
}
