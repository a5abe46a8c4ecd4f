namespace Tarnvik.Net;

/// <summary>How the server comes to know the player, as a guest and by a name.</summary>
public sealed partial class group_mgr
{
    /// <summary>The server knows the player by the name that they have chosen.</summary>
    public Signal PlayerRegistered { get; } = new();

    /// <summary>There is a server, and it doesn't know the player by a chosen name.</summary>
    public static bool CanRegister => ServerAddress.Exists && GuestFlags.IsOn(GuestFlags.NameNotRegistered);

    /// <summary>Registers the player by the name that they have chosen.</summary>
    public void startCreateNewUser()
    {
        Store.Set(Player.GroupKey, Player.NoGroup);
        Store.Set(Player.GroupNameKey, Player.NoGroup);
        Store.Set(Player.RoleKey, (int)GroupRole.None);
        RegisterPlayer(GuestFlags.NameNotRegistered, ServerRecord.ReplaceSeparators(Player.Name), quiet: false, PlayerRegistered.Raise);
    }

    /// <summary>The player has chosen a name, and the server has not confirmed it.</summary>
    public static bool IsNameUnconfirmed => CanRegister && !GuestFlags.IsOn(GuestFlags.Unnamed);

    /// <summary>Sends that name again, without a word.</summary>
    public void ResendPlayerName()
    {
        if (runningByKey.GetValueOrDefault(Endpoints.addUser) is { Done: false }) return;
        RegisterPlayer(GuestFlags.NameNotRegistered, ServerRecord.ReplaceSeparators(Player.Name), quiet: true, () =>
        {
            PlayerRegistered.Raise();
            RestoreGroup();
        });
    }

    /// <summary>Registers a guest without a word.</summary>
    public void startCreateNewUser_in_Background() => RegisterPlayer(GuestFlags.NotRegistered, Player.Name.Replace(';', ','), quiet: true, RestoreGroup);

    private void RegisterPlayer(string mark, string name, bool quiet, Action registered)
    {
        var sent = PlayerState.Now;
        SendRequest(new(Endpoints.addUser, ("name_user", name))
        {
            ReplacementKey = Endpoints.addUser,
            HidesFailure = quiet,
            Answered = _ =>
            {
                GuestFlags.Remove(mark);
                Store.Set(Player.RoleKey, (int)GroupRole.None);
                OnStateSent(sent);
                registered();
            },
        });
    }
}
