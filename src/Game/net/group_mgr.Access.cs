namespace Tarnvik.Net;

/// <summary>Proving to the server who the player is.</summary>
public sealed partial class group_mgr
{
    /// <summary>Asks for the player's access code. Whoever needs it notices a failure by themselves.</summary>
    public Coroutine? my_displayProfile() => SendRequest(new(Endpoints.displayProfile)
    {
        HidesFailure = true,
        RecordsReceived = static records => records.ParseValidRecords(insatiate_profile),
    });

    /// <summary>Other players' codes are none of ours.</summary>
    private static bool insatiate_profile(ServerRecord record)
    {
        if (record.ReadText(0) != Player.Code) return false;
        UserCtrlAccountIdentity.AccessCode = record.ReadShortText(1);
        Store.TrySave();
        return true;
    }

    /// <summary>The server may take nothing without the access code.</summary>
    private IEnumerator SyncPlayerProgress()
    {
        if (UserCtrlAccountIdentity.AccessCode.Length == 0) yield return my_displayProfile();
        yield return Post_updateUser();
    }

    /// <summary>The server may have given the player another access code. With that the state is sent again at once, but only once.</summary>
    private IEnumerator RenewAccessCode()
    {
        var refusedCode = UserCtrlAccountIdentity.AccessCode;
        yield return my_displayProfile();
        if (UserCtrlAccountIdentity.AccessCode != refusedCode) yield return Post_updateUser(mayRenewAccessCode: false);
    }
}
