using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Where a guest becomes a player with a name.</summary>
public sealed class btnRelateAccount : Component
{
    public group_mgr group_mgr_in_btnRelateAccount = null!;

    public TextField? InputFieldUserName_regComplete;
    public SceneObject? Panel_CompleteReg;

    /// <summary>Takes the name, and registers the player by it. The player's code stays: it may be another than the device's by now.</summary>
    public void onCompleteRegistration()
    {
        if (InputFieldUserName_regComplete?.Text.Trim() is not { Length: > 0 } written) return;
        var (store, name) = (World.Current.Store, Record.Clean(written));
        UserCtrlAccountIdentity.GetOrCreateCodeUser();
        store.Set("currUser25", name);
        Player.Name = name;
        store.Set("Guest", "na");
        OptionGen.write_code_invite_game_properties();
        store.Save();
        if (Panel_CompleteReg is Window window) window.Close();
        else if (Panel_CompleteReg != null) Panel_CompleteReg.Active = false;
        group_mgr_in_btnRelateAccount.startCreateNewUser();
    }
}
