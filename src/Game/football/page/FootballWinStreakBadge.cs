/*
 * Shows the win streak as a shoe on the garden path, built by a coroutine when the component
 * starts. The coroutine settles the streak, leaves if the player hasn't come far enough, and
 * places a button that opens an explanation. Only if the streak has grown does it go on to
 * sparkle, play a sound and sync the player's data.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>An icon on the main page: a bronze, silver or golden shoe as the reward for football levels won in a row.</summary>
internal sealed class FootballWinStreakBadge(MainPageController page) : Component
{
    public static void AddTo(MainPageController page) => page.Add(new FootballWinStreakBadge(page));

    protected override void OnStart() => RunCoroutine(eftekarEfects());

    private IEnumerator eftekarEfects()
    {
        // Must come before the streak is read below, or the badge could show a streak that is
        // already lost.
        FootballWinStreak.ResetIfBroken();
        yield return Wait.Seconds(0.5f);
        // The higher of the two levels counts, so progress in either the puzzles or football is
        // enough to show the badge.
        if (Math.Max(Player.HighestLevel, FootballLevelProgress.HighestWonLevel) < FootballWinStreak.UnlockLevel) yield break;
        var streak = FootballWinStreak.numberEftekhar;
        var shoe = UiFactory.CreateIcon(FootballWinStreak.GetIconSpriteName(streak), 64);
        shoe.IsGrey = streak == 0;
        var badge = new Button("btnStart_eftekharIcon", "icon_button") { Size = (80, 83), OnClicked = { show_KafshHa } }.WithChildren(shoe).PopIn();
        page.PlaceInGarden(GardenPosition.Path, badge);
        if (streak > 0) badge.Add(FootballUi.CreateBadge($"{streak}").At(72, 10));
        // Without growth the badge stays, but the effects and the server update are skipped.
        if (!FootballWinStreak.HasGrownSinceLastCheck()) yield break;
        badge.Add(new Sparkle("efectAfzayesheftekhar", 12));
        Audio.Play("star_pop");
        update_options_on_server_and_Read();
    }

    /// <summary>Sends the player's data with the new win streak to the server, and shows confetti.</summary>
    private void update_options_on_server_and_Read()
    {
        page.PlayerDataSync.update_options_on_server_and_Read_bedoon_rangarang();
        page.main_form.Add(new Confetti("shadi_rangarang")).Destroy(5);
    }

    private void show_KafshHa()
    {
        // Only football progress counts here, so a player who got the badge through puzzle levels
        // may still see the text about unlocking.
        var isOpen = FootballLevelProgress.NextLevel >= FootballWinStreak.UnlockLevel;
        var shoes = new Row("shoes") { IsRightToLeft = true, ChildSpacing = 10 }.WithChildren(Enumerable.Range(1, 3).Select(static streak =>
        {
            var shoe = UiFactory.CreateIcon(FootballWinStreak.GetIconSpriteName(streak), 150);
            // With a streak of 2, shoes 1 and 2 are coloured and 3 is grey; at 0 all are grey. The
            // streak is read anew at each tap.
            shoe.IsGrey = streak > FootballWinStreak.numberEftekhar;
            return shoe;
        }));
        page.Windows.Open(Dialog.CreateMessageDialog(isOpen ? "Panel_satheEftekhar_off" : "Panel_tozih_Active_KafshHa", "کفش افتخار", shoes, isOpen
            ? "مرحلههای فوتبال را پشت سر هم ببر\nتا کفشت بهتر شود.\nبا یک باخت از دست میرود."
            : $"از مرحله {FootballWinStreak.UnlockLevel} فوتبال، بردهای پشت سر هم کفش افتخار میآورند."));
    }
}
