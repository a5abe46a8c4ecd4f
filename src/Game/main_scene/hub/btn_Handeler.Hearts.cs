using Tarnvik.Social;

namespace Tarnvik.MainPage;

/// <summary>Hearts that wait in the inbox, and what the groups pay and give.</summary>
public sealed partial class btn_Handeler
{
    /// <summary>What a new group costs.</summary>
    public int coin_for_CreateGRP = 100;

    /// <summary>Sells hearts.</summary>
    public SceneObject? Panel_inc_Joon_off;

    /// <summary>Says that the hearts are full.</summary>
    public SceneObject? anim_text_error_msg;

    /// <summary>An empty inbox says where hearts come from: from a group, to players who have none; else from its members.</summary>
    public SceneObject? Panel_freeLives, Panel_payanGHalbMakhzan;

    /// <summary>Takes a heart from the inbox and begins the level that wanted it.</summary>
    public void use_ghalb_inbox()
    {
        inboxList.UseHeart();
        Main_marhaleHA_in_btnHan.rafe_Kambudjoon_btnStart();
    }

    public void show_Scrol_inbox()
    {
        var empty = inboxList_in_btnHandler.Shown < 1;
        Hide(Panel_freeLives, Panel_payanGHalbMakhzan);
        if (empty) Show(Player.IsInGroup ? Panel_payanGHalbMakhzan : Panel_freeLives);
        Show(Scrol_inbox);
        inboxList_in_btnHandler.Read_Inbox();
    }

    public void inc_heart()
    {
        Hide(anim_text_error_msg);
        Show(Hearts.IsFull ? anim_text_error_msg : Panel_inc_Joon_off);
    }

    /// <summary>The group exists, so it is paid, whatever is left.</summary>
    public void pardakht_createGRP() => Wallet.Coins.Add(-coin_for_CreateGRP);

    /// <summary>Thanks for a heart given.</summary>
    public void etaye_coin_for_help(int coin_for_help) => Wallet.Coins.Add(coin_for_help);
}
