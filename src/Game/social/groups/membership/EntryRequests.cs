using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The private groups that the player has asked to be let in. They are remembered until the admin has answered: who is let in reads so
/// in their own record, and who is refused only finds the request gone.
/// </summary>
public sealed class EntryRequests(group_mgr server, OwnGroup group)
{
    private const string Key = "req_ozviat_GRP";

    private readonly HashSet<string> sending = [];

    public static bool Any => Store.Text(Key).Length > 0;

    /// <summary>An admin has said no. Hears the name of the group.</summary>
    public Signal<string> Refused { get; } = new();

    private static Store Store => World.Current.Store;

    private static IEnumerable<Record> Open => Record.Split(Store.Text(Key), '~');

    public bool Has(string code) => sending.Contains(code) || Open.Any(request => request.Text(0) == code);

    /// <summary>False while one is on its way or waits already.</summary>
    public bool Begin(string code) => !Has(code) && sending.Add(code);

    public void Fail(string code) => sending.Remove(code);

    /// <summary>The server has it.</summary>
    public void Note(GroupRecord asked)
    {
        sending.Remove(asked.Code);
        Store.Set(Key, $"{Store.Text(Key)}{asked.Code};{Record.Clean(asked.Name)}~");
        Store.TrySave();
    }

    /// <summary>Who comes into a group has no requests any more. Who leaves one may still wait for another.</summary>
    public void Forget()
    {
        sending.Clear();
        if (Player.IsInGroup) Store.Delete(Key);
    }

    /// <summary>Has somebody answered?</summary>
    public void Look()
    {
        server.AskOwnRecord();
        foreach (var request in Open) Look(request.Text(0), request.Text(1));
    }

    private void Look(string code, string name) => server.Ask(new(Endpoints.heartGroupURL, ("code_GRP", code))
    {
        For = (this, code),
        Quiet = true,
        Listed = records =>
        {
            var waits = records.Readable(heartClass.Of).Exists(static one => one is { IsMine: true, IsForEntry: true });
            // The yes may have come between the two questions.
            if (!waits) group.Doubt(confirmed: () => Close(code, name));
        },
    });

    private void Close(string code, string name)
    {
        if (!Has(code)) return;
        Store.Set(Key, string.Concat(Open.Where(request => request.Text(0) != code).Select(static request => request.Whole + '~')));
        Store.TrySave();
        Refused.Raise(name);
    }
}
