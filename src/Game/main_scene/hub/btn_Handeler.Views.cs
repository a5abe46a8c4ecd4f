using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

public sealed partial class btn_Handeler
{
    /// <summary>The next way back to the main page loads it anew.</summary>
    public bool niaz_be_reload;

    public void mainform_Panel()
    {
        group_mgr_in_btnHan.displayMyUser_done = false;
        Open(() =>
        {
            if (Reloads()) return;
            Hide(Scrol_Group, Scrol_Shop, Scrol_LeaderBoard_new, Scrol_inbox, Scrol_myOption_and_disOption);
            Show(main_form, Panel_Main_menu, Panel_coin_gem_onTop);
        });
    }

    public void show_main_form()
    {
        if (!Reloads()) Show(Panel_coin_gem_onTop, main_form);
        Play(Click);
    }

    public void shop_Panel()
    {
        Show(Panel_menu_paein);
        Open(() =>
        {
            Hide(Scrol_LeaderBoard_new, Scrol_Group, main_form, Scrol_inbox, Scrol_myOption_and_disOption);
            Show(Scrol_Shop, Panel_coin_gem_onTop);
        });
    }

    /// <summary>Opens the shop in front of whatever wants more coins than there are.</summary>
    public void show_panel_shop_coin_shenavar() => GUIUtils.BuyCoins();

    public void show_panel_option() => Open(() =>
    {
        Hide(Scrol_Shop, Scrol_Group, Scrol_LeaderBoard_new, main_form, Scrol_inbox);
        Show(Scrol_myOption_and_disOption);
    });

    /// <summary>A view opens a moment after the click. Of two quick clicks the later wins.</summary>
    private void Open(Action view)
    {
        Play(Click);
        Later(0.3f, view);
    }

    private bool Reloads()
    {
        if (!niaz_be_reload) return false;
        niaz_be_reload = false;
        reload_scene_game();
        return true;
    }
}
