using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>
/// Synchronises the player's own appearance (face, frame and background) with the server. The last appearance that the server has confirmed is saved on the
/// device.
/// </summary>
public sealed class PlayerAppearanceSync : Component
{
    private const string AppearanceStorageKey = "morvIdentityVisualKey", AppearanceVersionStorageKey = "identityRevision", InitialRevision = "1";

    private readonly IdentityHttpTransport? serverTransport;

    private PlayerAppearanceSync(MainPageController page)
    {
        ProfileController = page.Add(new IdentityProfileController(picker => page.Windows.Open(picker)));
        if (AccountSettings.Current.lookDemo) page.Add(new IdentityDemo(ProfileController));
        else serverTransport = page.Add(new IdentityHttpTransport(ProfileController, ServerAddress.PlayerAppearanceUploadUrl, CreateCredentialHeaders));
    }

    public IdentityProfileController ProfileController { get; }

    /// <summary>Opens the appearance editor. Null if changes can't be saved, or if the current appearance comes from a newer game version.</summary>
    public Action? OpenEditor => ProfileController.CanEdit && serverTransport is not { UsesHttps: false } ? ProfileController.OpenEditor : null;

    private static KeyValueStorage Storage => World.Current.Storage;
    private static string AccessCode => UserCtrlAccountIdentity.AccessCode;

    public static PlayerAppearanceSync AddTo(MainPageController page) => page.Add(new PlayerAppearanceSync(page));

    /// <summary>
    /// Makes the game fetch the player's appearance from the server when the main page opens next. Needed after the player's ID has changed. The caller must
    /// then save the <see cref="Storage"/>.
    /// </summary>
    public static void DeleteStoredAppearanceVersion() => Storage.DeleteKey(AppearanceVersionStorageKey);

    protected override void OnStart()
    {
        if (serverTransport == null) return;
        ProfileController.BindProfile(
            Player.Id, Storage.GetInt(AppearanceStorageKey, IdentityKey.DefaultKey), isSelf: true,
            Storage.GetText(AppearanceVersionStorageKey, InitialRevision));
        ProfileController.onReloadRequired.Add(_ => ReloadAppearance());
        ProfileController.onSaved.Add(_ =>
        {
            SaveConfirmedAppearance();
            Audio.Play("reward");
        });
        if (!Storage.HasKey(AppearanceVersionStorageKey)) RunCoroutine(ReloadWhenAuthenticated());
    }

    /// <summary>
    /// Requests the player's appearance from the server as soon as the player has an access code. The player may have changed the appearance on another device
    /// or before reinstalling the game.
    /// </summary>
    private IEnumerator ReloadWhenAuthenticated()
    {
        yield return Wait.Until(static () => AccessCode.Length > 0);
        ReloadAppearance();
    }

    /// <summary>Requests the appearance that the server has stored. The response is ignored if another change was saved in the meantime.</summary>
    private void ReloadAppearance()
    {
        var oldRevision = ProfileController.revision;
        serverTransport?.Fetch(response =>
        {
            if (ProfileController.revision != oldRevision) return;
            ProfileController.SetConfirmedAppearance(response.morvIdentityVisualKey, response.identityRevision);
            SaveConfirmedAppearance();
            // The server refuses a change that is based on an outdated version. The game now has the new version, so send the player's change again.
            if (response.identityRevision != oldRevision) ProfileController.RetrySaveOnce();
        });
    }

    private static Dictionary<string, string>? CreateCredentialHeaders() =>
        AccessCode.Length == 0 ? null : new() { ["code_user"] = Player.Id, ["access_token"] = AccessCode };

    private void SaveConfirmedAppearance()
    {
        Storage.Set(AppearanceStorageKey, ProfileController.confirmedKey);
        Storage.Set(AppearanceVersionStorageKey, ProfileController.revision);
        // Store the avatar number separately, because other parts of the game, such as the leaderboards, show only the avatar.
        Player.AvatarNumber = IdentityKey.DisplayOrDefault(ProfileController.confirmedKey).avatar;
        Storage.TrySave();
    }
}
