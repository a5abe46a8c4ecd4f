using Tarnvik.Net;
using Tarnvik.Progression;
using Tarnvik.Social;

namespace Tarnvik.MainPage;

/// <summary>
/// The main page's hub: it holds the views and panels of the page, and the buttons call its operations. What a scene
/// doesn't have is null.
/// </summary>
public sealed partial class btn_Handeler() : ClipPlayer("start", "click")
{
    /// <summary>Clips by number.</summary>
    public const int Start = 0, Click = 1;

    // ---- neighbours

    public OptionGen optionGen_in_btnHandler = null!;
    public total_script total_in_btnHandler = null!;
    public group_mgr group_mgr_in_btnHan = null!;
    public Main_marhaleHA Main_marhaleHA_in_btnHan = null!;
    public inboxList inboxList_in_btnHandler = null!;

    // ---- views, of which one is open

    public SceneObject main_form = null!;
    public SceneObject? Scrol_Shop, Scrol_Group, Scrol_LeaderBoard_new, Scrol_inbox, Scrol_myOption_and_disOption;

    // ---- what stands around the views

    /// <summary>Holds all views.</summary>
    public SceneObject? Panel_Main_menu;

    /// <summary>The counters, and the bar of tabs.</summary>
    public SceneObject? Panel_coin_gem_onTop, Panel_menu_paein;

    /// <summary>Leads back to the main page; the back key presses it.</summary>
    public Button? btn_main_page;

    // ---- panels

    public SceneObject? Panel_exit;

    private static Store Store => World.Current.Store;

    // ---- scenes

    public void reload_scene_load() => World.Current.Scenes.Load(LoadingScene.Index);

    /// <summary>Behind a cover.</summary>
    public void Reload_scene_main() => Main_marhaleHA_in_btnHan.Reload_scene();

    public void reload_scene_game()
    {
        Play(Click);
        World.Current.Scenes.Load(MainScene.Index);
    }

    // ---- the way out

    public void Exit_panel() => Show(Panel_exit);

    public void btn_no_ya_calcel_panelExit()
    {
        Play(Click);
        Hide(Panel_exit);
    }

    public void Exit_app()
    {
        Play(Click);
        World.Current.Platform.Quit();
    }

    /// <summary>The back key: to the main page, and from there out of the game.</summary>
    public void Back()
    {
        if (main_form.Active) Exit_panel();
        else btn_main_page?.Press();
    }

    private static void Show(params ReadOnlySpan<SceneObject?> things)
    {
        foreach (var thing in things)
        {
            if (thing.Exists()) thing.Active = true;
        }
    }

    private static void Hide(params ReadOnlySpan<SceneObject?> things)
    {
        foreach (var thing in things)
        {
            if (thing is Window window) window.Close();
            else if (thing.Exists()) thing.Active = false;
        }
    }
}
