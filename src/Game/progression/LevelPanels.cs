/*
 * Builds two windows that start inactive, and stores them and some of their parts in fields of
 * Main_marhaleHA, through which other code can reach them. NoHearts also attaches a Waiting
 * component, which watches the heart count, keeps the countdown label current and calls back into
 * levels once a heart is there. Cup only informs the player and closes.
 */
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>What stands between a player and the levels: a missing heart, or news of the cup.</summary>
internal static class LevelPanels
{
    /// <summary>No heart left: the first one that comes back, or one from the inbox or the shop, leads on into the level.</summary>
    public static Window NoHearts(Main_marhaleHA levels, btn_Handeler hub)
    {
        var window = new Window("kambudJoonStartBtn", Skin.Window) { Active = false, Size = (MenuParts.Width, 640), Offset = (0, -20) };
        // Set in a separate statement, because the initializer can't refer to window yet.
        window.Back = window.Close;
        var time = new Label("time", "", Type.Amount) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 300) };
        // Kept in a variable because it is needed twice: inside the badge on the mail icon, and in
        // the field of levels that gives access to the number.
        var count = new Label("txt_tedad_heart_in_inbox", "", Type.Counter);
        var take = MenuParts.MainButton("btn_use_ghalb_inbox", "از نامهها", hub.use_ghalb_inbox,
            new Image("mail", "mail") { Anchor = Anchor.Left, Offset = (28, -8), Size = (84, 84), Children = [new Image("badge", "badge_red") { Anchor = Anchor.TopRight, Offset = (8, -6), Size = (44, 48), Children = [count] }] });
        take.Label.Offset = (44, -6);
        (levels.kambudJoonStartBtn, levels.txt_tedad_heart_in_inbox_in_kambudJoonStartBtn, levels.btn_use_ghalb_inbox) = (window, count, take);
        foreach (var part in (Element[])
        [
            MenuParts.Ribbon(MenuParts.RibbonTitle("قلبت تمام شد")),
            new Image("heart", "heart_broken") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 164), Size = (150, 150) },
            time,
            new Label("تا قلب بعدی؛ یا یکی از نامههایت بردار", Type.Heading) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 376), Size = (560, 44), SmallestSize = 20 },
            // An empty inbox must not be the end of the way.
            new Button("btn_buy_hearts", Skin.Blue, "پر کردن با سکه") { Anchor = Anchor.Top, Offset = (0, 420), Size = (380, 92), Click = { hub.inc_heart } },
            take,
            MenuParts.CloseButton(window.Close),
        ]) window.Add(part);
        // Shares the time label with the window, so the text set in Update appears there directly.
        window.Add(new Waiting(levels, hub, time));
        return window;
    }

    /// <summary>Says what the cup is.</summary>
    public static Window Cup(Main_marhaleHA levels)
    {
        var window = new Window("panel_interCup", Skin.Window) { Active = false, Size = (MenuParts.Width, 620), Offset = (0, -20) };
        window.Back = window.Close;
        levels.panel_interCup = window;
        foreach (var part in (Element[])
        [
            MenuParts.Rays((0, 236), 460, Color.Hex("#FFE27A").WithAlpha(0.34f)),
            MenuParts.Ribbon(MenuParts.RibbonTitle("به جام رسیدی!")),
            new Image("cup", "trophy_gold") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 236), Size = (230, 230) },
            new Label("همه مرحلهها را بردهای. حالا هر گام جام یکی از آنها را دوباره پیش رویت میگذارد.", Type.Heading)
            {
                Anchor = Anchor.Top, Offset = (0, 368), Size = (556, 120), Wraps = true, SmallestSize = 22,
            },
            MenuParts.MainButton("btn_ok", "برویم!", window.Close),
        ]) window.Add(part);
        return window;
    }

    /// <summary>
    /// Polls instead of waiting for a call, so it doesn't matter where the heart came from: time,
    /// inbox or shop. It hides the window through Alpha and leaves Active alone.
    /// </summary>
    private sealed class Waiting(Main_marhaleHA levels, btn_Handeler hub, Label time) : Component, IUpdate
    {
        /// <summary>
        /// The seconds last written to the label, or -1 if nothing has been written since the
        /// window was enabled.
        /// </summary>
        private long shown;

        /// <summary>
        /// Forces the first Update to write the text, even if the remaining time equals the one
        /// shown before.
        /// </summary>
        protected override void OnEnabled() => shown = -1;

        public void Update()
        {
            if (Hearts.Count > 0)
            {
                levels.rafe_Kambudjoon_btnStart();
                return;
            }
            // The shop of hearts stands in its place.
            ((Window)Object).Alpha = hub.Panel_inc_Joon_off is { Active: true } ? 0 : 1;
            var left = Hearts.SecondsToNext;
            // Formats the text only when the second changes. With 90 seconds left, the first
            // Update writes it and stores 90; later ones skip it until the value is 89.
            if (left != shown) time.Text = Figures.Time(shown = left);
        }
    }
}
