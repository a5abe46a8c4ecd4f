/*
 * Writes the starting values of a new player's social state, so that the timer, tournament, group
 * and battle code finds no earlier progress.
 */
namespace Tarnvik.Social;

public static class SocialDefaults
{
    public static void SaveDefaultsForNewPlayer()
    {
        var storage = World.Current.Storage;
        storage.Set(timer_turnoment_star.IsRunningKey, "false");
        storage.Set(timer_turnoment_star.EndTimeKey, "0");
        storage.Set(Tournament.PlayerStarsKey, 0);
        Tournament.Rank = Tournament.jameieTur_enferadi;
        storage.Set(GroupMembership.JoinCountKey, 0);
        // The result counts as shown only when this equals the current battle's id.
        storage.Set(BattleResultPresenter.LastShownBattleIdKey, "0");
        SavedChatResponses.clear_chat_saveShode();
    }
}
