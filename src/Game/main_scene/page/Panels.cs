/*
 * Builds the main page's message and question windows, which are returned inactive, so a caller
 * has to activate them. Tell makes a window whose single button closes it, and hands the layout to
 * Ask. Ask ties the back key to the last answer, so the order of the buttons decides what that key
 * does.
 */
using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Windows with a word and one or two answers.</summary>
internal static class Panels
{
    /// <summary>
    /// The staying answer comes last, so the back key presses it and doesn't quit the game.
    /// </summary>
    public static Window Exit(btn_Handeler hub) => Ask("Panel_exit", "خروج از بازی؟", "قلبها تا برگردی پر میشوند.",
        new Button("btn_yes", Skin.Orange, "خروج") { Click = { hub.Exit_app } },
        new Button("btn_no", Skin.Green, "میمانم") { Click = { hub.btn_no_ya_calcel_panelExit } });

    /// <summary>A purchase took nothing and gave nothing.</summary>
    public static Window PurchaseFailed() => Tell("Panel_kharid_fail_msg", "خرید انجام نشد", "پولی کم نشده است. هر وقت خواستی دوباره امتحان کن.");

    public static Window UpdateGame() => Tell("Panel_update_game", "نسخهٔ تازه", "نسخهٔ تازهای از بازی آمده است. آن را بگیر تا همهٔ مرحلهها را داشته باشی.");

    public static Window NoNetwork() => Tell("panel_check_net", "اینترنت نیست", "به سرور بازی نرسیدیم. بدون آن هم میتوانی بازی کنی.");

    /// <summary>What the makers of the game have to say.</summary>
    public static Window Announcement() => Tell("Panel_dialog_instagram", "خبر تازه", "");

    /// <summary>The way back is closed: a locked player can't go on.</summary>
    public static Window Locked(btn_Handeler hub) => Ask("panel_qev", "حساب بسته است", "این حساب بسته شده است و نمیتواند بازی کند.", new Button("btn_exit", Skin.Orange, "خروج") { Click = { hub.Exit_app } });

    private static Window Tell(string name, string title, string text)
    {
        var ok = new Button("btn_ok", Skin.Green, "باشه");
        var window = Ask(name, title, text, ok);
        // The button must exist before Ask can build the window, so its close handler can only be
        // added afterwards.
        ok.Click.Add(window.Close);
        return window;
    }

    /// <summary>The last answer is the one that the back key gives.</summary>
    private static Window Ask(string name, string title, string text, params Button[] answers)
    {
        // Replaces any size that a caller gave its buttons.
        foreach (var answer in answers) answer.Size = (270, 84);
        // Needs at least one answer, because answers[^1] throws on an empty array. With a single
        // answer, as in Locked, the back key does the same as that button.
        return new Window(name, Skin.Window)
        {
            Active = false, Size = (MenuParts.Width, 380), Offset = (0, -20), Back = answers[^1].Press,
            Children =
            [
                new Image("plaque", Skin.Plaque.Picture) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (460, 94), Children = [new Label(title, Skin.Plaque.Text with { Size = 40 }) { Offset = (0, -3) }] },
                new Label("txt", text, Type.Heading) { Anchor = Anchor.Top, Offset = (0, 96), Size = (548, 130), Wraps = true, SmallestSize = 22 },
                new Row("answers") { Anchor = Anchor.Bottom, Offset = (0, -48), Gap = 20, FromRight = true, Children = answers },
            ],
        };
    }
}
