namespace Tarnvik.Social;

public static class SocialDefaults
{
    public static void SaveDefaultsForNewPlayer()
    {
        var store = World.Current.Storage;
        store.Set(timer_turnoment_star.IsRunningKey, "false");
        store.Set(timer_turnoment_star.EndTimeKey, "0");
        store.Set(Tournament.PlayerStarsKey, 0);
        Tournament.Rank = Tournament.jameieTur_enferadi;
        store.Set(GroupMembership.JoinCountKey, 0);
        store.Set(BattleResultPresenter.LastShownBattleIdKey, "0");
        SavedChatResponses.clear_chat_saveShode();
    }
}
