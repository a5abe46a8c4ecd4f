using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The ways from the main page to the stadium. They need none of the stadium's pictures.</summary>
internal static class StadiumGate
{
    /// <summary>Won levels after which it has its place in the garden. Who found it in the options before has it at once.</summary>
    private const int OpensAfter = 10;

    public static void AddTo(Page page)
    {
        // What waits there changes too seldom to be asked for in every frame.
        var waiting = sandoogh.NeedsPlayer ? RedBadge.Mark : 0;
        page.Add(new PageIcon("btn_online", IconPlace.Stadium, "stadium", "ورزشگاه", () => LoadScene_online(page))
        {
            IsOpen = static () => Player.HighestLevel >= OpensAfter || Career.HasTeam, Count = () => waiting,
        });
        page.Options.AddButton("btn_football", Skin.Green, "shoe_gold", "ورزشگاه", () => LoadScene_online(page));
        page.Counters.Gems.Answer(() => page.Windows.OpenOnce(AboutGems(page)));
    }

    public static FreeReward FreeChest(Page page) =>
        new("free_sandoogh", "shoe_gold", "صندوق ورزشگاه", WhenFree, static () => sandoogh.OffersFree, () => LoadScene_online(page));

    private static string WhenFree() => sandoogh.SecondsToFree == 0 ? "اول یک صندوق را باز کن" : "هر دو روز یک صندوق";

    public static void LoadScene_online(Page page) => page.Levels.Load(SceneIndex.Football);

    private static Dialog AboutGems(Page page)
    {
        var window = new Dialog("Panel_almas", "الماس", 620).Closable();
        return window.With(
            Parts.Rays(420).FromTop(0, 250), Parts.Icon("gems_pile", 220).FromTop(0, 250),
            Parts.Lines("بردن مسابقه در ورزشگاه الماس دارد؛ صندوقها هم گاهی.\nبا الماس به لیگهای بالاتر میروی و صندوقها را زودتر باز میکنی.", Type.Heading, 560, 130)
                .FromTop(0, 452),
            Dialog.Onward("btn_stadium", "ورزشگاه", window.Then(() => LoadScene_online(page))));
    }
}
