namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>What the server wants done with the account.</summary>
    public List<string> Commands { get; } = [];
}

/// <summary>Commands to the players' accounts. Each is offered until the game says that it is done.</summary>
public sealed class CommandOffice : Office
{
    public CommandOffice(Town town) : base(town)
    {
        Answer(Endpoints.UserCtrlURL, asked => string.Concat(Asker(asked).Commands.Select(static command => command + "~")));
        Take(Endpoints.updateUserCtrlURL, asked => Asker(asked).Commands.Clear());
        Answer(Endpoints.updateUserCtrl6, asked =>
        {
            foreach (var player in Town.Citizens) player.Commands.RemoveAll(command => Whole(command) == asked["record"]);
            return "OK;" + asked["receipt_key"];
        });
        Answer(Endpoints.updateUserCtrlCodeUser, asked =>
            Rename(asked["code_user"], asked["code_user_new"]) ? "OK;" + asked["purchaseTokenQev"] : "STALE");
    }

    /// <summary>The form in which the game acknowledges: seventeen fields, of which those left out are 0.</summary>
    private static string Whole(string command)
    {
        const int Fields = 17, NewCode = 16;
        var fields = command.TrimEnd(';').Split(';');
        return string.Join(';', Enumerable.Range(0, Fields).Select(i => i < fields.Length ? fields[i] : i == NewCode ? "" : "0"));
    }

    /// <summary>The game may ask again for a change that has been made.</summary>
    private bool Rename(string from, string to)
    {
        if (Town.Find(from) is not { } player) return Town.Find(to) != null;
        Town.Remove(player);
        player.Code = to;
        Town.Add(player);
        return true;
    }
}
