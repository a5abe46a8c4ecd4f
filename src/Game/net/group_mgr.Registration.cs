namespace Tarnvik.Net;

/// <summary>How the server comes to know the player, as a guest and by a name.</summary>
public sealed partial class group_mgr
{
    /// <summary>The server knows the player by the name that they have chosen.</summary>
    public Signal Registered { get; } = new();

    /// <summary>There is a server, and it doesn't know the player by a chosen name.</summary>
    public static bool CanRegister => ServerAddress.Exists && GuestMark.Stands(GuestMark.UnknownByName);

    /// <summary>Registers the player by the name that they have chosen.</summary>
    public void startCreateNewUser()
    {
        Store.Set(Player.GroupKey, Player.NoGroup);
        Store.Set(Player.GroupNameKey, Player.NoGroup);
        Store.Set(Player.RoleKey, (int)Role.None);
        Register(GuestMark.UnknownByName, Record.Clean(Player.Name), quiet: false, Registered.Raise);
    }

    /// <summary>The player has chosen a name, and the server has not confirmed it.</summary>
    public static bool IsNameOwed => CanRegister && !GuestMark.Stands(GuestMark.Unnamed);

    /// <summary>Sends that name again, without a word.</summary>
    public void SendOwedName()
    {
        if (latest.GetValueOrDefault(Endpoints.addUser) is { Done: false }) return;
        Register(GuestMark.UnknownByName, Record.Clean(Player.Name), quiet: true, () =>
        {
            Registered.Raise();
            ReturnToGroup();
        });
    }

    /// <summary>Registers a guest without a word.</summary>
    public void startCreateNewUser_in_Background() => Register(GuestMark.Unknown, Player.Name.Replace(';', ','), quiet: true, ReturnToGroup);

    private void Register(string mark, string name, bool quiet, Action registered)
    {
        var sent = PlayerState.Now;
        Ask(new(Endpoints.addUser, ("name_user", name))
        {
            For = Endpoints.addUser,
            Quiet = quiet,
            Answered = _ =>
            {
                GuestMark.Remove(mark);
                Store.Set(Player.RoleKey, (int)Role.None);
                Know(sent);
                registered();
            },
        });
    }
}
