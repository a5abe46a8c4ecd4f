using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Adds buttons to the main page that open the football game. Don't use football sprites here, because the main page doesn't load them.</summary>
internal static class FootballMenuItems
{
    /// <summary>The stadium's icon appears when the player has won this number of puzzle levels or has chosen a football team.</summary>
    private const int WonLevelsNeededForStadiumIcon = 10;

    public static void AddTo(MainPageController page)
    {
        // Update the badge only once a minute, because calculating it in every frame would take too long.
        var badgeCount = 0;
        page.Add(new ValueWatcher<long>(static () => DeviceClock.Now / 60,
            _ => badgeCount = sandoogh.HasAvailableChestAction ? NotificationBadge.SpecialCountForExclamationMark : 0));
        page.Add(new MainPageIcon("btn_online", IconSlot.Stadium, "stadium", "ورزشگاه", () => LoadScene_online(page))
        {
            IsAvailable = static () => Player.HighestLevel >= WonLevelsNeededForStadiumIcon || FootballCareer.HasChosenTeam, GetBadgeCount = () => badgeCount,
        });
        page.SettingsControls.AddButton("btn_football", Skin.GreenButton, "shoe_gold", "ورزشگاه", () => LoadScene_online(page));
        page.CurrencyBar.Gems.MakeTappable(() => page.Windows.OpenIfNotOpen(CreateGemsInfoWindow(page)));
    }

    public static FreeReward CreateFreeChestReward(MainPageController page) =>
        new("free_sandoogh", "shoe_gold", "صندوق ورزشگاه", CreateFreeChestHint, static () => sandoogh.CanTakeFreeChest, () => LoadScene_online(page));

    private static string CreateFreeChestHint() => sandoogh.SecondsToFreeChest == 0 ? "اول یک صندوق را باز کن" : "هر دو روز یک صندوق";

    public static void LoadScene_online(MainPageController page) => page.SceneLoader.LoadScene(SceneIndex.Football);

    private static Dialog CreateGemsInfoWindow(MainPageController page)
    {
        var window = new Dialog("Panel_almas", "الماس", 620).AddCloseButton();
        return window.WithChildren(
            UiFactory.CreateLightRays(420).WithOffsetFromTopCentre(0, 250), UiFactory.CreateIcon("gems_pile", 220).WithOffsetFromTopCentre(0, 250),
            UiFactory.CreateWrappedLabel(
                "بردن مسابقه در ورزشگاه الماس دارد؛ صندوقها هم گاهی.\nبا الماس به لیگهای بالاتر میروی و صندوقها را زودتر باز میکنی.", TextStyles.Heading, 560,
                130)
                .WithOffsetFromTopCentre(0, 452),
            Dialog.CreateButtonWithArrow("btn_stadium", "ورزشگاه", window.CreateCloseHandler(() => LoadScene_online(page))));
    }
}
