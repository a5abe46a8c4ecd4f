namespace Tarnvik.Social;

/// <summary>What a new player begins with among others.</summary>
public static class SocialDefaults
{
    public static void StoreForNewPlayer()
    {
        var store = World.Current.Store;
        store.Set(timer_turnoment_star.IsRunningKey, "false");
        store.Set(timer_turnoment_star.EndKey, "0");
        store.Set(Tournament.StarsKey, 0);
        Tournament.Rank = Tournament.jameieTur_enferadi;
        store.Set(Membership.JoinCountKey, 0);
        store.Set(BattleResultPresenter.LastShownBattleKey, "0");
        SavedChat.clear_chat_saveShode();
    }
}
