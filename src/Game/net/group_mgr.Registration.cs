namespace Tarnvik.Net;

/// <summary>This part registers the player on the server, first as a guest, and later with the name that the player has chosen.</summary>
public sealed partial class group_mgr
{
    /// <summary>Raised when the server has registered the name that the player has chosen.</summary>
    public Signal PlayerRegistered { get; } = new();

    /// <summary>True if there is a server on which the player hasn't registered a name yet.</summary>
    public static bool CanRegisterPlayerName => ServerAddress.HasServer && PlayerRegistrationFlags.IsFlagOn(PlayerRegistrationFlags.NeedsNameRegistrationKey);

    /// <summary>Registers the player on the server under the name that the player has chosen.</summary>
    public void startCreateNewUser()
    {
        Storage.Set(Player.GroupCodeKey, Player.NoGroupPlaceholder);
        Storage.Set(Player.GroupNameKey, Player.NoGroupPlaceholder);
        Storage.Set(Player.RoleKey, (int)GroupRole.None);
        RegisterPlayer(PlayerRegistrationFlags.NeedsNameRegistrationKey, ServerResponseRecord.ReplaceReservedCharacters(Player.Name), hidesErrorMessage: false,
            PlayerRegistered.Raise);
    }

    public static bool IsPlayerNameUnconfirmed => CanRegisterPlayerName && !PlayerRegistrationFlags.IsFlagOn(PlayerRegistrationFlags.HasGeneratedNameKey);

    public void ResendPlayerName()
    {
        if (IsRequestRunning(Endpoints.addUser)) return;
        RegisterPlayer(PlayerRegistrationFlags.NeedsNameRegistrationKey, ServerResponseRecord.ReplaceReservedCharacters(Player.Name), hidesErrorMessage: true,
            () =>
        {
            PlayerRegistered.Raise();
            RestoreGroupMembership();
        });
    }

    /// <summary>
    /// Registers the player on the server under their current name, which may be a generated one. The player doesn't see an error message if this fails.
    /// </summary>
    public void startCreateNewUser_in_Background() =>
        RegisterPlayer(PlayerRegistrationFlags.NeedsGuestRegistrationKey, Player.Name.Replace(';', ','), hidesErrorMessage: true, RestoreGroupMembership);

    private void RegisterPlayer(string registrationFlagKey, string name, bool hidesErrorMessage, Action onRegistered)
    {
        var sentState = SentPlayerState.Now;
        SendRequest(new(Endpoints.addUser, ("name_user", name))
        {
            CancellationKey = Endpoints.addUser,
            HidesErrorMessage = hidesErrorMessage,
            ResponseReceived = _ =>
            {
                PlayerRegistrationFlags.SwitchFlagOff(registrationFlagKey);
                Storage.Set(Player.RoleKey, (int)GroupRole.None);
                HandlePlayerStateSent(sentState);
                onRegistered();
            },
        });
    }
}
