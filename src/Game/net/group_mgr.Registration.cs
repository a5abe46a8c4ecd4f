namespace Tarnvik.Net;

/// <summary>This part registers the player on the server, first as a guest, and later with the name that the player has chosen.</summary>
public sealed partial class group_mgr
{
    /// <summary>Raised when the server has registered the name that the player has chosen.</summary>
    public Signal PlayerRegistered { get; } = new();

    /// <summary>True if there is a server on which the player hasn't registered a name yet.</summary>
    public static bool CanRegisterPlayerName => ServerAddress.HasServer && RegistrationFlags.IsFlagOn(RegistrationFlags.NeedsNameRegistrationKey);

    /// <summary>Registers the player on the server under the name that the player has chosen.</summary>
    public void startCreateNewUser()
    {
        Store.Set(Player.GroupCodeKey, Player.NoGroupPlaceholder);
        Store.Set(Player.GroupNameKey, Player.NoGroupPlaceholder);
        Store.Set(Player.RoleKey, (int)GroupRole.None);
        RegisterPlayer(RegistrationFlags.NeedsNameRegistrationKey, ServerRecord.ReplaceSeparators(Player.Name), hidesErrorMessage: false,
            PlayerRegistered.Raise);
    }

    public static bool IsPlayerNameUnconfirmed => CanRegisterPlayerName && !RegistrationFlags.IsFlagOn(RegistrationFlags.HasGeneratedNameKey);

    public void ResendPlayerName()
    {
        if (runningRequestsByKey.GetValueOrDefault(Endpoints.addUser) is { IsDone: false }) return;
        RegisterPlayer(RegistrationFlags.NeedsNameRegistrationKey, ServerRecord.ReplaceSeparators(Player.Name), hidesErrorMessage: true, () =>
        {
            PlayerRegistered.Raise();
            RestoreGroupMembership();
        });
    }

    /// <summary>Registers the player on the server as a guest. The player doesn't see an error message if this fails.</summary>
    public void startCreateNewUser_in_Background() =>
        RegisterPlayer(RegistrationFlags.NeedsGuestRegistrationKey, Player.Name.Replace(';', ','), hidesErrorMessage: true, RestoreGroupMembership);

    private void RegisterPlayer(string registrationFlagKey, string name, bool hidesErrorMessage, Action onRegistered)
    {
        var sentState = SentPlayerState.Now;
        SendRequest(new(Endpoints.addUser, ("name_user", name))
        {
            CancellationKey = Endpoints.addUser,
            HidesErrorMessage = hidesErrorMessage,
            ResponseReceived = _ =>
            {
                RegistrationFlags.SwitchFlagOff(registrationFlagKey);
                Store.Set(Player.RoleKey, (int)GroupRole.None);
                HandlePlayerStateSent(sentState);
                onRegistered();
            },
        });
    }
}
