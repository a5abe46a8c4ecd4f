namespace Tarnvik.Net;

/// <summary>How the server comes to know the player, as a guest and by a name.</summary>
public sealed partial class group_mgr
{
    /// <summary>The server knows the player by the name that they have chosen.</summary>
    public Signal PlayerRegistered { get; } = new();

    /// <summary>There is a server, and it doesn't know the player by a chosen name.</summary>
    public static bool CanRegisterPlayerName => ServerAddress.HasServer && GuestFlags.IsFlagOn(GuestFlags.NameNotRegisteredKey);

    /// <summary>Registers the player by the name that they have chosen.</summary>
    public void startCreateNewUser()
    {
        Store.Set(Player.GroupCodeKey, Player.NoGroupCode);
        Store.Set(Player.GroupNameKey, Player.NoGroupCode);
        Store.Set(Player.RoleKey, (int)GroupRole.None);
        RegisterPlayer(GuestFlags.NameNotRegisteredKey, ServerRecord.ReplaceSeparators(Player.Name), hidesFailure: false, PlayerRegistered.Raise);
    }

    /// <summary>The player has chosen a name, and the server has not confirmed it.</summary>
    public static bool IsPlayerNameUnconfirmed => CanRegisterPlayerName && !GuestFlags.IsFlagOn(GuestFlags.HasGeneratedNameKey);

    /// <summary>Sends that name again, without a word.</summary>
    public void ResendPlayerName()
    {
        if (runningRequestsByKey.GetValueOrDefault(Endpoints.addUser) is { IsDone: false }) return;
        RegisterPlayer(GuestFlags.NameNotRegisteredKey, ServerRecord.ReplaceSeparators(Player.Name), hidesFailure: true, () =>
        {
            PlayerRegistered.Raise();
            RestoreGroupMembership();
        });
    }

    /// <summary>Registers a guest without a word.</summary>
    public void startCreateNewUser_in_Background() => RegisterPlayer(GuestFlags.GuestNotRegisteredKey, Player.Name.Replace(';', ','), hidesFailure: true, RestoreGroupMembership);

    private void RegisterPlayer(string guestFlagKey, string name, bool hidesFailure, Action onRegistered)
    {
        var sentState = SentPlayerState.Now;
        SendRequest(new(Endpoints.addUser, ("name_user", name))
        {
            ReplacementKey = Endpoints.addUser,
            HidesFailure = hidesFailure,
            ResponseReceived = _ =>
            {
                GuestFlags.SwitchFlagOff(guestFlagKey);
                Store.Set(Player.RoleKey, (int)GroupRole.None);
                HandlePlayerStateSent(sentState);
                onRegistered();
            },
        });
    }
}
