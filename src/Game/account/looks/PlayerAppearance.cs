using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The player's own look: what the server confirmed last is kept on the device, and shown wherever their face is.</summary>
public sealed class PlayerAppearance : Component
{
    private const string AppearanceKey = "morvIdentityVisualKey", AppearanceRevisionKey = "identityRevision", InitialRevision = "1";

    private readonly IdentityHttpTransport? serverTransport;

    private PlayerAppearance(Page page)
    {
        ProfileController = page.Add(new IdentityProfileController(picker => page.Windows.Open(picker)));
        if (AccountSettings.Current.lookDemo) page.Add(new IdentityDemo(ProfileController));
        else serverTransport = page.Add(new IdentityHttpTransport(ProfileController, ServerAddress.AppearanceSaveUrl, CreateCredentialHeaders));
    }

    public IdentityProfileController ProfileController { get; }

    /// <summary>Null where the look can't be changed: nobody would save it, or a newer game has saved one that this one doesn't know.</summary>
    public Action? OpenEditor => ProfileController.CanEdit && serverTransport is not { UsesHttps: false } ? ProfileController.OpenEditor : null;

    private static KeyValueStorage Store => World.Current.Store;
    private static string AccessCode => UserCtrlAccountIdentity.AccessCode;

    public static PlayerAppearance AddTo(Page page) => page.Add(new PlayerAppearance(page));

    /// <summary>The player is another one now, whose look is still to be asked for. The caller saves.</summary>
    public static void DeleteStoredRevision() => Store.DeleteKey(AppearanceRevisionKey);

    protected override void OnStart()
    {
        if (serverTransport == null) return;
        ProfileController.BindProfile(Player.Code, Store.GetInt(AppearanceKey, IdentityKey.DefaultKey), isSelf: true, Store.GetText(AppearanceRevisionKey, InitialRevision));
        ProfileController.onReloadRequired.Add(_ => ReloadFromServer());
        ProfileController.onSaved.Add(_ =>
        {
            SaveConfirmedAppearance();
            Audio.Play("reward");
        });
        if (!Store.HasKey(AppearanceRevisionKey)) RunCoroutine(ReloadWhenAuthenticated());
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
        var oldRevision = ProfileController.revision;
        serverTransport?.Fetch(response =>
        {
            if (ProfileController.revision != oldRevision) return;
            ProfileController.SetConfirmedAppearance(response.morvIdentityVisualKey, response.identityRevision);
            SaveConfirmedAppearance();
            // In another town the player still has the first look.
            if (response.identityRevision != oldRevision) ProfileController.RetrySaveOnce();
        });
    }

    private static Dictionary<string, string>? CreateCredentialHeaders() =>
        AccessCode.Length == 0 ? null : new() { ["code_user"] = Player.Code, ["access_token"] = AccessCode };

    private void SaveConfirmedAppearance()
    {
        Store.Set(AppearanceKey, ProfileController.confirmedKey);
        Store.Set(AppearanceRevisionKey, ProfileController.revision);
        // The face that the profile's upload tells.
        Player.AvatarNumber = IdentityKey.DisplayOrDefault(ProfileController.confirmedKey).avatar;
        Store.TrySave();
    }
}
