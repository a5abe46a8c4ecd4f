/*
 * Puts the shoe for the current streak on the garden path shortly after the component starts. A
 * single coroutine settles the streak, checks the player's level, places the button and, if there
 * is growth to take, celebrates and updates the server. Tapping the button opens a window with all
 * three shoes.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The shoe of the football streak, on the path of the garden.</summary>
internal sealed class HonourBadge(Page page) : Component
{
    public static void AddTo(Page page) => page.Add(new HonourBadge(page));

    protected override void OnStart() => Run(eftekarEfects());

    private IEnumerator eftekarEfects()
    {
        // Runs before numberEftekhar is read, so that the shoe, its grey state and the number all
        // come from the settled streak.
        Honour.Settle();
        yield return Wait.Seconds(0.5f);
        // Either puzzle or football progress can reach the required level; below it no badge is
        // created at all.
        if (Math.Max(Player.HighestLevel, FootballProgress.Highest) < Honour.FromLevel) yield break;
        var streak = Honour.numberEftekhar;
        var shoe = Parts.Icon(Honour.Shoe(streak), 64);
        shoe.Grey = streak == 0;
        var badge = new Button("btnStart_eftekharIcon", "icon_button") { Size = (80, 83), Click = { show_KafshHa } }.With(shoe).Popping();
        page.Put(Spot.Path, badge);
        // A streak of zero gets a grey shoe without a number.
        if (streak > 0) badge.Add(Props.Badge($"{streak}").At(72, 10));
        if (!Honour.TakeGrowth()) yield break;
        badge.Add(new Sparkle("efectAfzayesheftekhar", 12));
        Audio.Play("star_pop");
        update_options_on_server_and_Read();
    }

    /// <summary>Tells the server, and celebrates for five seconds.</summary>
    private void update_options_on_server_and_Read()
    {
        page.Profile.update_options_on_server_and_Read_bedoon_rangarang();
        page.main_form.Add(new Confetti("shadi_rangarang")).Destroy(5);
    }

    private void show_KafshHa()
    {
        // Looks at the next football level alone, unlike the check that places the badge, so the
        // badge can be present while the window still names the level required.
        var isOpen = FootballProgress.Next >= Honour.FromLevel;
        var shoes = new Row("shoes") { FromRight = true, Gap = 10 }.With(Enumerable.Range(1, 3).Select(static streak =>
        {
            var shoe = Parts.Icon(Honour.Shoe(streak), 150);
            // A shoe is coloured once the streak reaches its number: a streak of 1 leaves shoes 2
            // and 3 grey.
            shoe.Grey = streak > Honour.numberEftekhar;
            return shoe;
        }));
        page.Windows.Open(Dialog.Telling(isOpen ? "Panel_satheEftekhar_off" : "Panel_tozih_Active_KafshHa", "کفش افتخار", shoes, isOpen
            ? "مرحلههای فوتبال را پشت سر هم ببر\nتا کفشت بهتر شود.\nبا یک باخت از دست میرود."
            : $"از مرحله {Honour.FromLevel} فوتبال، بردهای پشت سر هم کفش افتخار میآورند."));
    }
}
