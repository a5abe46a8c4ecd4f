using Tarnvik.Account;

namespace Tarnvik.Server;

/// <summary>
/// Commands to the players' accounts: the lines of "commands.txt" in the town's folder. Each is offered until the game says that
/// it is done, or until it is taken out of the file. A star in the place of the player's code means whoever asks.
/// </summary>
public sealed class CommandOffice : Office
{
    private const string FileName = "commands.txt", Anybody = "*";

    private readonly CommandBook book;

    public CommandOffice(Town town) : base(town)
    {
        book = town.Book<CommandBook>();
        Answer(Endpoints.UserCtrlURL, asked => string.Concat(Waiting(asked["code_user"]).Select(static record => record + "~")));
        // The old acknowledgement names no command. It stands for one pack, and the others are still owed.
        Take(Endpoints.updateUserCtrlURL, asked =>
            book.Done.AddRange(LinesOf(asked["code_user"], static command => command.Pack != null).Take(1)));
        Answer(Endpoints.updateUserCtrl6, asked =>
        {
            book.Done.AddRange(LinesOf(AddresseeOf(asked["record"]), command => command.Canonical == asked["record"]));
            return "OK;" + asked["receipt_key"];
        });
        Answer(Endpoints.updateUserCtrlCodeUser, asked =>
            Move(asked["code_user"], asked["code_user_new"], asked["purchaseTokenQev"]) ? "OK;" + asked["purchaseTokenQev"] : "STALE");
    }

    /// <summary>The code of the player whose account a command changes.</summary>
    public static string AddresseeOf(string command) => command.Split(';')[0];

    /// <summary>Further lines, for a town without a folder.</summary>
    public List<string> Given => book.Given;

    /// <summary>What the player with this code has not acknowledged yet.</summary>
    public string[] Waiting(string code) => Array.ConvertAll(Open(code), static one => one.Record);

    private Offer[] Open(string code) =>
    [
        .. from line in Given.Concat(Town.Note(FileName).Split('\n')).Select(static line => line.Trim()).Except(book.Done)
           let whom = AddresseeOf(line)
           where whom == code || whom == Anybody
           select new Offer(line, code + line[whom.Length..]),
    ];

    private IEnumerable<string> LinesOf(string code, Func<AccountCommand, bool> test) =>
        Open(code).Where(one => one.Is(test)).Select(static one => one.Line);

    /// <summary>Only as a command says. The game may ask again for a move that has been made.</summary>
    private bool Move(string from, string to, string token)
    {
        var move = string.Join(';', from, to, token);
        if (book.Moves.Contains(move)) return true;
        var isWanted = LinesOf(from, command => command.NewCode == to && command.Token == token).Any();
        if (!isWanted || Town.Find(to) is { IsResident: true }) return false;
        book.Moves.Add(move);
        // An account that is there already is the one that the player wants back.
        if (Town.Find(to) is { IsStranger: false } || Town.Find(from) is not { } player) return true;
        Town.Remove(player);
        player.Code = to;
        Town.Add(player);
        return true;
    }

    private sealed record Offer(string Line, string Record)
    {
        public bool Is(Func<AccountCommand, bool> test) => AccountCommand.Read(Record, out _) is { } command && test(command);
    }

    internal sealed class CommandBook
    {
        public List<string> Given { get; } = [];
        public List<string> Done { get; } = [];
        public List<string> Moves { get; } = [];
    }
}
