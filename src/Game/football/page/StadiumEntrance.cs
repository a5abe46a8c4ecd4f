using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The ways from the main page to the stadium. They need none of the stadium's pictures.</summary>
internal static class StadiumEntrance
{
    /// <summary>Won levels after which it has its place in the garden. Who found it in the options before has it at once.</summary>
    private const int OpensAfterLevel = 10;

    public static void AddTo(Page page)
    {
        // What waits there changes too seldom to be asked for in every frame.
        var waiting = sandoogh.NeedsAttention ? NotificationBadge.ExclamationMark : 0;
        page.Add(new PageIcon("btn_online", IconSlot.Stadium, "stadium", "ورزشگاه", () => LoadScene_online(page))
        {
            IsAvailable = static () => Player.HighestLevel >= OpensAfterLevel || FootballCareer.HasTeam, BadgeCount = () => waiting,
        });
        page.Options.AddButton("btn_football", Skin.GreenButton, "shoe_gold", "ورزشگاه", () => LoadScene_online(page));
        page.CurrencyBar.Gems.MakeTappable(() => page.Windows.OpenOnce(GemsInfoWindow(page)));
    }

    public static FreeReward FreeChestReward(Page page) =>
        new("free_sandoogh", "shoe_gold", "صندوق ورزشگاه", FreeChestHint, static () => sandoogh.CanTakeFreeChest, () => LoadScene_online(page));

    private static string FreeChestHint() => sandoogh.SecondsToFreeChest == 0 ? "اول یک صندوق را باز کن" : "هر دو روز یک صندوق";

    public static void LoadScene_online(Page page) => page.SceneLoader.LoadScene(SceneIndex.Football);

    private static Dialog GemsInfoWindow(Page page)
    {
        var window = new Dialog("Panel_almas", "الماس", 620).WithCloseButton();
        return window.With(
            UiParts.Rays(420).FromTop(0, 250), UiParts.Icon("gems_pile", 220).FromTop(0, 250),
            UiParts.WrappedLabel("بردن مسابقه در ورزشگاه الماس دارد؛ صندوقها هم گاهی.\nبا الماس به لیگهای بالاتر میروی و صندوقها را زودتر باز میکنی.", TextStyles.Heading, 560, 130)
                .FromTop(0, 452),
            Dialog.ForwardButton("btn_stadium", "ورزشگاه", window.CloseThen(() => LoadScene_online(page))));
    }
}
