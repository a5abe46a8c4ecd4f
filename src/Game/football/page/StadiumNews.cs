/*
 * Supplies the main page's lessons with their football handlers. Registration creates one instance
 * around the page, and its handlers either open a message dialog about a card or league, or load
 * the football scene.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The lessons of the main page that tell what is new in the stadium, or lead there.</summary>
internal sealed class StadiumNews(Page page)
{
    private static readonly Dictionary<string, (string Picture, string Name)> cardsByLesson = new()
    {
        ["Separ_sade1"] = ("sale_shield", "سپر"),
        ["Separ_ghodrati1"] = ("sale_shield_power", "سپر قدرتی"),
        ["darvazeban_hang"] = ("sale_keeper_lock", "گلر یخی"),
    };

    /// <summary>The levels that announce the second to the sixth league.</summary>
    private static readonly int[] leagueLevels = [25, 50, 85, 100, 150];

    public static void AddTo(Page page, mainform_Eg_stp lessons)
    {
        var news = new StadiumNews(page);
        foreach (var (lesson, card) in cardsByLesson)
        {
            // The card is captured per pass of the loop, so the three handlers don't end up
            // showing the same one.
            lessons.RegisterLesson(lesson, () => news.Announce("Panel_unlock_new_option", "کارت تازه!", card.Picture, card.Name));
        }
        lessons.RegisterLesson("Unlock_lig_jadid", () => news.AnnounceLeague(lessons.LessonLevel));
        lessons.RegisterLesson("vorood_be_bazi_marhaleii_sai", news.vorood_be_bazi_marhaleii_sai);
    }

    private void AnnounceLeague(int level)
    {
        // Levels outside the list end here without a dialog.
        if (Array.IndexOf(leagueLevels, level) is not (>= 0 and var index)) return;
        // The position in leagueLevels is one behind that in FootballLeague.All: level 100 has
        // index 3 and shows All[4]. A level added to the array needs a matching league there.
        Announce("Panel_Unlock_lig_jadid", "لیگ تازه!", "trophy_gold", FootballLeague.All[index + 1].Title);
    }

    private void Announce(string name, string title, string picture, string what) =>
        page.Windows.Open(Dialog.CreateMessage(name, title, UiParts.Icon(picture, 220), $"{what} در ورزشگاه منتظر توست.")).WithConfetti();

    private void vorood_be_bazi_marhaleii_sai()
    {
        // The flag is static state that outlives this page's handler, and it is raised before the
        // scene load is requested.
        total_script.HalateMarhaleii_overScene = true;
        StadiumEntrance.LoadScene_online(page);
    }
}
