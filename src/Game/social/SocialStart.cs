/*
 * Stores the state in which a new player starts: timer off, no stars or joins, and an empty chat.
 */
namespace Tarnvik.Social;

/// <summary>What a new player begins with among others.</summary>
public static class SocialStart
{
    public static void Begin()
    {
        var store = World.Current.Store;
        store.Set(timer_turnoment_star.OnKey, "false");
        store.Set(timer_turnoment_star.EndKey, "0");
        store.Set(Tournament.StarsKey, 0);
        Tournament.Rank = Tournament.jameieTur_enferadi;
        store.Set(Membership.JoinsKey, 0);
        // BattleVerdict compares this text with the battle in hand.
        store.Set(BattleVerdict.ToldKey, "0");
        SavedChat.clear_chat_saveShode();
    }
}
