using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The player's own look: what the server confirmed last is kept on the device, and shown wherever their face is.</summary>
public sealed class PlayerLook : Component
{
    private const string LookKey = "morvIdentityVisualKey", RevisionKey = "identityRevision", InitialRevision = "1";

    private readonly IdentityHttpTransport? transport;

    private PlayerLook(Page page)
    {
        Profile = page.Add(new IdentityProfileController(picker => page.Windows.Open(picker)));
        if (AccountSettings.Current.lookDemo) page.Add(new IdentityDemo(Profile));
        else transport = page.Add(new IdentityHttpTransport(Profile, ServerAddress.LookSaveUrl, Credentials));
    }

    public IdentityProfileController Profile { get; }

    /// <summary>Null where the look can't be changed: nobody would save it, or a newer game has saved one that this one doesn't know.</summary>
    public Action? OpenEditor => Profile.CanEdit && transport is not { UsesHttps: false } ? Profile.OpenEditor : null;

    private static Store Store => World.Current.Store;
    private static string AccessCode => UserCtrlAccountIdentity.AccessCode;

    public static PlayerLook AddTo(Page page) => page.Add(new PlayerLook(page));

    /// <summary>The player is another one now, whose look is still to be asked for. The caller saves.</summary>
    public static void ForgetRevision() => Store.Delete(RevisionKey);

    protected override void OnStart()
    {
        if (transport == null) return;
        Profile.BindProfile(Player.Code, Store.Int(LookKey, IdentityKey.DefaultKey), isSelf: true, Store.Text(RevisionKey, InitialRevision));
        Profile.onReloadRequired.Add(_ => ReloadFromServer());
        Profile.onSaved.Add(_ =>
        {
            SaveConfirmedLook();
            Audio.Play("reward");
        });
        if (!Store.Has(RevisionKey)) RunCoroutine(ReloadWhenAuthenticated());
    }

    /// <summary>The server may have a look from another device, or from before a new install.</summary>
    private IEnumerator ReloadWhenAuthenticated()
    {
        yield return Wait.Until(static () => AccessCode.Length > 0);
        ReloadFromServer();
    }

    /// <summary>Asks what the server has. An answer that a newer save has overtaken is dropped.</summary>
    private void ReloadFromServer()
    {
        var known = Profile.revision;
        transport?.Fetch(reply =>
        {
            if (Profile.revision != known) return;
            Profile.SetConfirmedLook(reply.morvIdentityVisualKey, reply.identityRevision);
            SaveConfirmedLook();
            // In another town the player still has the first look.
            if (reply.identityRevision != known) Profile.RetrySaveOnce();
        });
    }

    private static Dictionary<string, string>? Credentials() =>
        AccessCode.Length == 0 ? null : new() { ["code_user"] = Player.Code, ["access_token"] = AccessCode };

    private void SaveConfirmedLook()
    {
        Store.Set(LookKey, Profile.confirmedKey);
        Store.Set(RevisionKey, Profile.revision);
        // The face that the profile's upload tells.
        Player.AvatarNumber = IdentityKey.DisplayOrDefault(Profile.confirmedKey).avatar;
        Store.TrySave();
    }
}
