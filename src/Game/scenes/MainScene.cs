using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Net;
using Tarnvik.Progression;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>The scene with the main page: what the player owns, the way into the levels, the shop and the settings.</summary>
internal static class MainScene
{
    public const int Index = 1;
    public const string Name = "main";

    public static string[] Sheets => [.. Garden.Sheets, Companion.Sheet, "ui", "prizes"];

    public static void Build(SceneObject root)
    {
        var world = World.Current;
        world.Assets.Keep(Sheets);
        world.Sound.PlayMusic("music_map", 0.5f);

        var hub = new btn_Handeler();
        var (far, near) = (new Scenery("far", "main_far"), new Scenery("near", "main_near"));
        var page = new motion_navarPaiin(far, near);
        var total = new total_script();
        var profile = new OptionGen();
        var server = new group_mgr(onPage: true);
        var inbox = new inboxList();
        var levels = new Main_marhaleHA();
        var sounds = new ui_sound();
        (hub.total_in_btnHandler, hub.optionGen_in_btnHandler, hub.group_mgr_in_btnHan, hub.inboxList_in_btnHandler, hub.Main_marhaleHA_in_btnHan) = (total, profile, server, inbox, levels);
        (profile.total_in_optionGen, profile.group_mgr_in_optionGen, total.OptionGen_in_total) = (total, server, profile);

        var announcement = Panels.Announcement();
        server.GameProperties_set_in_group_mgr.Applied.Add(_ => profile.Read_Game_Properties());
        server.GameProperties_set_in_group_mgr.Announced.Add(text =>
        {
            ((Label)announcement.Find("txt")!).Text = text;
            announcement.Active = true;
        });
        server.NetworkFailed.Add(() => total.panel_check_net!.Active = true);

        // What stands here first starts first: the others ask it.
        root.Add(new SceneObject("Total") { Tag = total_script.Tag, Components = [server, profile, total, inbox] });
        root.Add(new SceneObject("Hub") { Components = [hub, sounds, new SoundBase(), new MusicBase(), new ClickSound(), page] });

        // In the order in which they stand in front of each other. Their places are shares of the picture's 720 x 1280.
        var form = new Element("main_form") { Anchor = Anchor.Stretch, Children = [Companion.Build()] };
        hub.main_form = form;
        var counters = Counters.Build(hub, profile);
        var (shop, store) = Shop.Page(server, profile.txt_coin!);
        var bar = BottomBar.Build(page, (MainTab.Shop, hub.shop_Panel), (MainTab.Main, hub.mainform_Panel), (MainTab.Options, hub.show_panel_option));
        hub.btn_main_page = (Button)bar.Find("tabs/tab_main")!;
        var registration = RegistrationWindow.Build(server);
        var settings = SettingsView.Build(hub, hub.Back, registration);
        var menu = new Element("Panel_Main_menu") { Anchor = Anchor.Stretch, Back = hub.Back, Children = [form, shop] };
        root.Add(new Canvas("Canvas_main") { Children = [Garden.Build(far, near), menu, bar, counters, Bursts.Build(hub), settings] });
        (hub.Panel_coin_gem_onTop, hub.Panel_menu_paein, hub.Panel_Main_menu) = (counters, bar, menu);
        (hub.Scrol_Shop, hub.Scrol_myOption_and_disOption) = (shop, settings);
        root.Add(new SceneObject("Store") { Components = [store] });

        var panels = new MenuReference { LiveShop = LifeShop.Build(), GemsShop = Shop.Window(server) };
        (hub.Panel_inc_Joon_off, hub.Panel_exit) = (panels.LiveShop, Panels.Exit(hub));
        (profile.Panel_update_game, profile.panel_qev, total.panel_check_net) = (Panels.UpdateGame(), Panels.Locked(hub), Panels.NoNetwork());
        store.Panel_kharid_fail_msg = Panels.PurchaseFailed();
        var windows = new Canvas("CanvasGlobal", Layers.Windows)
        {
            Components = [panels],
            Children = [registration, hub.Panel_exit, store.Panel_kharid_fail_msg, profile.Panel_update_game, announcement, total.panel_check_net, profile.panel_qev, panels.GemsShop],
        };
        LevelsOnPage.Build(root, levels, hub, sounds, form, windows);
        // In front of the window that asks for a heart, which then leads on.
        windows.Add(panels.LiveShop);
        root.Add(windows);
    }
}
