namespace Tarnvik.Net;

/// <summary>This part requests the player's access code, a secret with which the player proves their identity to the server.</summary>
public sealed partial class group_mgr
{
    /// <summary>Requests the player's access code. If this fails, the player sees no error message, because the request runs in the background.</summary>
    public Coroutine? my_displayProfile() => SendRequest(new(Endpoints.displayProfile)
    {
        HidesErrorMessage = true,
        RecordsReceived = static records => records.ParseValidRecords(insatiate_profile),
    });

    /// <summary>Stores the player's access code. Returns false if the record belongs to another player.</summary>
    private static bool insatiate_profile(ServerResponseRecord record)
    {
        if (record.ReadText(0) != Player.Id) return false;
        UserCtrlAccountIdentity.AccessCode = record.ReadNameOrId(1);
        Storage.TrySave();
        return true;
    }

    /// <summary>Sends the player's progress to the server. Requests the access code first if it is missing.</summary>
    private IEnumerator SyncPlayerProgress()
    {
        if (UserCtrlAccountIdentity.AccessCode.Length == 0) yield return my_displayProfile();
        yield return Post_updateUser();
    }

    /// <summary>Requests the access code again after the server has refused it. If the code has changed, sends the player's progress once more.</summary>
    private IEnumerator RenewAccessCode()
    {
        var refusedCode = UserCtrlAccountIdentity.AccessCode;
        yield return my_displayProfile();
        if (UserCtrlAccountIdentity.AccessCode != refusedCode) yield return Post_updateUser(mayRenewAccessCode: false);
    }
}
