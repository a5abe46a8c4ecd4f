using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Where a guest becomes a player with a name.</summary>
public sealed class btnRelateAccount(group_mgr server)
{
    /// <summary>
    /// Takes the name, and registers the player by it; false for no name. The player's code stays: it may be another than the
    /// device's by now.
    /// </summary>
    public bool onCompleteRegistration(string written)
    {
        if (string.IsNullOrWhiteSpace(written)) return false;
        var (store, name) = (World.Current.Store, Record.Clean(written.Trim()));
        UserCtrlAccountIdentity.GetOrCreateCodeUser();
        store.Set("currUser25", name);
        Player.Name = name;
        store.Set("Guest", "na");
        OptionGen.write_code_invite_game_properties();
        store.TrySave();
        server.startCreateNewUser();
        return true;
    }
}
