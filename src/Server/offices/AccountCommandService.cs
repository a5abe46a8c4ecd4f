using Tarnvik.Account;

namespace Tarnvik.Server;

/// <summary>
/// Commands to the players' accounts: the lines of "commands.txt" in the town's folder. Each is offered until the game says that
/// it is done, or until it is taken out of the file. A star in the place of the player's code means whoever asks.
/// </summary>
public sealed class AccountCommandService : TownService
{
    private const string FileName = "commands.txt", Anybody = "*";

    private readonly CommandBook data;

    public AccountCommandService(Town town) : base(town)
    {
        data = town.Data<CommandBook>();
        Answer(Endpoints.UserCtrlURL, asked => string.Concat(PendingRecords(asked["code_user"]).Select(static record => record + "~")));
        // The old acknowledgement names no command. It stands for one pack, and the others are still owed.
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

    /// <summary>Further lines, for a town without a folder.</summary>
    public List<string> ExtraCommands => data.Given;

    /// <summary>What the player with this code has not acknowledged yet.</summary>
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

    /// <summary>Only as a command says. The game may ask again for a move that has been made.</summary>
    private bool ChangePlayerCode(string from, string to, string token)
    {
        var move = string.Join(';', from, to, token);
        if (data.Moves.Contains(move)) return true;
        var isWanted = PendingLines(from, command => command.NewPlayerCode == to && command.Token == token).Any();
        if (!isWanted || Town.Find(to) is { IsResident: true }) return false;
        data.Moves.Add(move);
        // An account that is there already is the one that the player wants back.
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
