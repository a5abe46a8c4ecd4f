/*
 * Connects lesson names to what the main page does when those lessons run. Cards and leagues are
 * announced through one shared dialog method, and the remaining lesson takes the player straight
 * to the football scene. All handlers share the instance created during registration, which holds
 * the page.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Lessons on the main page that announce new football cards and leagues, or lead the player to the stadium.</summary>
internal sealed class StadiumAnnouncements(MainPageContext page)
{
    /// <summary>
    /// The keys are the names under which the lessons are registered, so they must match those the
    /// lesson system uses.
    /// </summary>
    private static readonly Dictionary<string, (string SpriteName, string Name)> cardsByLesson = new()
    {
        ["Separ_sade1"] = ("sale_shield", "سپر"),
        ["Separ_ghodrati1"] = ("sale_shield_power", "سپر قدرتی"),
        ["darvazeban_hang"] = ("sale_keeper_lock", "گلر یخی"),
    };

    /// <summary>The puzzle levels at which new football leagues are announced, starting with the second league.</summary>
    private static readonly int[] leagueAnnouncementLevels = [25, 50, 85, 100, 150];

    public static void AddTo(MainPageContext page, mainform_Eg_stp lessons)
    {
        var announcements = new StadiumAnnouncements(page);
        foreach (var (lesson, card) in cardsByLesson)
        {
            lessons.RegisterLesson(lesson, () => announcements.ShowAnnouncement("Panel_unlock_new_option", "کارت تازه!", card.SpriteName, card.Name));
        }
        // The lambda delays reading the current level until the lesson is run.
        lessons.RegisterLesson("Unlock_lig_jadid", () => announcements.AnnounceLeague(lessons.CurrentLessonLevel));
        lessons.RegisterLesson("vorood_be_bazi_marhaleii_sai", announcements.vorood_be_bazi_marhaleii_sai);
    }

    private void AnnounceLeague(int level)
    {
        // The pattern both rejects -1, for a level without a league, and names the index used
        // below.
        if (Array.IndexOf(leagueAnnouncementLevels, level) is not (>= 0 and var index)) return;
        // Index 0 stands for the second league, hence the added one: level 25 shows All[1], level
        // 85 shows All[3].
        ShowAnnouncement("Panel_Unlock_lig_jadid", "لیگ تازه!", "trophy_gold", FootballLeague.All[index + 1].Title);
    }

    private void ShowAnnouncement(string name, string title, string spriteName, string itemName) =>
        page.Windows.Open(Dialog.CreateMessageDialog(name, title, UiParts.CreateIcon(spriteName, 220), $"{itemName} در ورزشگاه منتظر توست.")).AddConfetti();

    private void vorood_be_bazi_marhaleii_sai()
    {
        // Set before the scene is requested, so the flag is already true when loading begins.
        total_script.HalateMarhaleii_overScene = true;
        FootballMenuItems.LoadScene_online(page);
    }
}
