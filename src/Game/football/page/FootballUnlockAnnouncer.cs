/*
 * Registers the handlers that the lesson system calls by lesson name. The card lessons and the
 * league lesson end in the same message dialog with confetti, while the last lesson loads the
 * football scene instead. One announcer, holding the page, serves all handlers.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Lessons on the main page that announce new football cards and leagues, or lead the player to the stadium.</summary>
internal sealed class FootballUnlockAnnouncer(MainPageController page)
{
    private static readonly Dictionary<string, (string SpriteName, string Name)> cardsByTutorialLesson = new()
    {
        ["Separ_sade1"] = ("sale_shield", "سپر"),
        ["Separ_ghodrati1"] = ("sale_shield_power", "سپر قدرتی"),
        ["darvazeban_hang"] = ("sale_keeper_lock", "گلر یخی"),
    };

    /// <summary>The puzzle levels at which new football leagues are announced, starting with the second league.</summary>
    private static readonly int[] leagueAnnouncementLevels = [25, 50, 85, 100, 150];

    public static void AddTo(MainPageController page, mainform_Eg_stp lessons)
    {
        var announcer = new FootballUnlockAnnouncer(page);
        foreach (var (lesson, card) in cardsByTutorialLesson)
        {
            // Each pass of the loop has its own card variable, so every handler keeps the card of
            // its own lesson.
            lessons.RegisterLesson(lesson, () => announcer.ShowAnnouncement("Panel_unlock_new_option", "کارت تازه!", card.SpriteName, card.Name));
        }
        // The level is read when the lesson runs, not when it is registered.
        lessons.RegisterLesson("Unlock_lig_jadid", () => announcer.AnnounceLeague(lessons.CurrentLessonLevel));
        lessons.RegisterLesson("vorood_be_bazi_marhaleii_sai", announcer.vorood_be_bazi_marhaleii_sai);
    }

    private void AnnounceLeague(int level)
    {
        // IndexOf gives -1 for a level that isn't listed, and then no dialog opens.
        if (Array.IndexOf(leagueAnnouncementLevels, level) is not (>= 0 and var index)) return;
        // The offset skips the first league: level 50 has index 1 and shows All[2]. Level 150
        // reaches All[5], so the list needs at least six leagues.
        ShowAnnouncement("Panel_Unlock_lig_jadid", "لیگ تازه!", "trophy_gold", FootballLeague.All[index + 1].Title);
    }

    private void ShowAnnouncement(string name, string title, string spriteName, string itemName) =>
        page.Windows.Open(Dialog.CreateMessageDialog(name, title, UiFactory.CreateIcon(spriteName, 220), $"{itemName} در ورزشگاه منتظر توست.")).AddConfetti();

    private void vorood_be_bazi_marhaleii_sai()
    {
        total_script.HalateMarhaleii_overScene = true;
        FootballMenuItems.LoadScene_online(page);
    }
}
