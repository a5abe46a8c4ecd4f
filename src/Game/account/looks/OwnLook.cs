using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The player's own look: what the server confirmed last is kept on the device, and shown wherever their face is.</summary>
public sealed class OwnLook : Component
{
    private const string LookKey = "morvIdentityVisualKey", RevisionKey = "identityRevision", FirstRevision = "1";

    private readonly IdentityHttpTransport? road;

    private OwnLook(Page page)
    {
        Profile = page.Add(new IdentityProfileController(picker => page.Windows.Open(picker)));
        if (AccountSettings.Current.lookDemo) page.Add(new IdentityDemo(Profile));
        else road = page.Add(new IdentityHttpTransport(Profile, ServerAddress.LookSave, Credentials));
    }

    public IdentityProfileController Profile { get; }

    /// <summary>Null where the look can't be changed: nobody would save it, or a newer game has saved one that this one doesn't know.</summary>
    public Action? Editor => Profile.CanEdit && road is not { IsSecure: false } ? Profile.OpenEditor : null;

    private static Store Store => World.Current.Store;
    private static string AccessCode => UserCtrlAccountIdentity.AccessCode;

    public static OwnLook AddTo(Page page) => page.Add(new OwnLook(page));

    /// <summary>The player is another one now, whose look is still to be asked for. The caller saves.</summary>
    public static void Forget() => Store.Delete(RevisionKey);

    protected override void OnStart()
    {
        if (road == null) return;
        Profile.BindProfile(Player.Code, Store.Int(LookKey, IdentityKey.DefaultKey), isSelf: true, Store.Text(RevisionKey, FirstRevision));
        Profile.onReloadRequired.Add(_ => Reload());
        Profile.onSaved.Add(_ =>
        {
            Keep();
            Audio.Play("reward");
        });
        if (!Store.Has(RevisionKey)) Run(ReloadWhenProven());
    }

    /// <summary>The server may have a look from another device, or from before a new install.</summary>
    private IEnumerator ReloadWhenProven()
    {
        yield return Wait.Until(static () => AccessCode.Length > 0);
        Reload();
    }

    /// <summary>Asks what the server has. An answer that a newer save has overtaken is dropped.</summary>
    private void Reload()
    {
        var known = Profile.revision;
        road?.Fetch(reply =>
        {
            if (Profile.revision != known) return;
            Profile.Rebase(reply.morvIdentityVisualKey, reply.identityRevision);
            Keep();
            // In another town the player still has the first look.
            if (reply.identityRevision != known) Profile.SaveAgain();
        });
    }

    private static Dictionary<string, string>? Credentials() =>
        AccessCode.Length == 0 ? null : new() { ["code_user"] = Player.Code, ["access_token"] = AccessCode };

    private void Keep()
    {
        Store.Set(LookKey, Profile.confirmedKey);
        Store.Set(RevisionKey, Profile.revision);
        // The face that the profile's upload tells.
        Player.Face = IdentityKey.DisplayOrDefault(Profile.confirmedKey).avatar;
        Store.TrySave();
    }
}
