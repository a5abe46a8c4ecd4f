/*
 * Places the star chest, and the level chest with its cup button, in the main page's garden and
 * animates new stars among the level results. The constructor creates the views and their
 * controllers, links clicks to ChestRewardPresenter, and registers Refresh for progress changed by
 * the server. During the results, a coroutine sends newly won stars to the star chest, darkens the
 * page for their flight, fades the cover out, refreshes both chests and clears the stars. The glow
 * stays on until HideGlow runs in the step registered as Last.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>Manages the star chest and the level chest on the main page, and animates new stars.</summary>
public sealed class MainPageChests : Component
{
    private readonly ChestView starChestView = new("SandughSetare", ChestKind.Star, new ChestProgressView("SandughSetare_counter", Skin.GoldBar, "star"),
        static counter => $"با {counter.RemainingCount} ستارهٔ دیگر باز میشود");

    private readonly ChestView levelChestView = new("SandughMarhale", ChestKind.Level, new ChestProgressView("SandughMarhale_counter", Skin.GreenBar, "flag"),
        static counter => counter.RequiredCount < Main_marhaleHA.number_start_marhaleCup
            ? $"بعد از مرحله {counter.RequiredCount} باز میشود"
            : $"از مرحله {counter.RequiredCount} نوبت جام است");

    /// <summary>Makes the main page darker while stars fly across it.</summary>
    private readonly FullScreenCover blackBackgroungStarUI = new("blackBackgroungStarUI", Palette.DarkBackdrop.WithAlpha(0.45f))
    {
        Active = false, IsTouchable = false, Components = [new FadeInAnimation()],
    };

    private readonly SandooghMarhale levelChest;
    private readonly StarFlyController starToChestAnimator;

    private MainPageChests(MainPageController page, Element startButton)
    {
        var cup = ChestView.CreateChestButton("Panel_SandughMarhale_CUP", "trophy_gold");
        cup.OnClicked.AddRange(cup.Add(new pressIcon()).change_scale, () => page.Windows.OpenIfNotOpen(LevelOrCupStartButton.CreateCupIntroductionWindow()));
        page.main_form.Add(blackBackgroungStarUI);
        // Chest and cup share one spot. SandooghMarhale activates the cup exactly when it hides
        // the chest, so only one of them shows.
        page.PlaceInGarden(GardenPosition.LevelChest, new Element("pedestal") { Size = default, Children = [levelChestView, cup] })
            .Add(new ChestPositioner());
        page.PlaceInGarden(GardenPosition.StarChest, starChestView).Add(new ChestPositioner());

        ChestRewardPresenter = new new_sandoogh(page, startButton);
        Star = page.Add(new SandooghSetare(starChestView));
        levelChest = page.Add(new SandooghMarhale(levelChestView, cup));
        starToChestAnimator = page.Add(new StarFlyController(startButton, starChestView.ProgressView));
        page.main_form.Add(starToChestAnimator.StarFlightLayer);
        starChestView.FullChestButton.OnClicked.AddRange(Star.reset_Sandugh, () => ChestRewardPresenter.Display_sandoogh_card_setare(Star));
        // reset_Sandugh must run first: it stores the current frame and reward index. TakeClick91
        // accepts the click only in that frame and only once, and StageMilestone91 then checks the
        // same frame before it advances the chest.
        levelChestView.FullChestButton.OnClicked.AddRange(levelChest.reset_Sandugh, () => ChestRewardPresenter.OpenLevelChest91(levelChest));

        page.ProgressChangedByServer.Add(Refresh);
        page.LevelResultPresenter.Add(LevelResultOrder.Stars, afzayesh_level_morvo);
        page.LevelResultPresenter.Add(LevelResultOrder.Last, HideGlow);
    }

    public SandooghSetare Star { get; }

    /// <summary>Gives the player the rewards from chests, and shows them as cards.</summary>
    public new_sandoogh ChestRewardPresenter { get; }

    public static MainPageChests AddTo(MainPageController page, LevelOrCupStartButton startButton) => page.Add(new MainPageChests(page, startButton.View));

    private void Refresh()
    {
        Star.Refresh();
        levelChest.Refresh();
    }

    private IEnumerator afzayesh_level_morvo()
    {
        // Without new stars the method ends here, so the results aren't held up by the half-second
        // pause at the end.
        if (NewlyWonStars.Count == 0) yield break;
        if (NewlyWonStars.TrySendToChest())
        {
            blackBackgroungStarUI.Active = starChestView.GlowImage.Active = true;
            yield return starToChestAnimator.LaunchStars(NewlyWonStars.Count);
            yield return after_starMotion();
        }
        // Don't wait for the other results. If the player leaves before they have been shown, the same stars would fly again.
        NewlyWonStars.Clear();
        yield return Wait.Seconds(0.5f);
    }

    private IEnumerator after_starMotion()
    {
        // The starting alpha is read once, because the animation overwrites Alpha at each step. At
        // share 0.5 the cover has half its starting alpha, and at 1 it is invisible and can be
        // deactivated.
        var dark = blackBackgroungStarUI.Alpha;
        yield return blackBackgroungStarUI.Animate(0.2f, share => blackBackgroungStarUI.Alpha = dark * (1 - share));
        blackBackgroungStarUI.Active = false;
        Refresh();
    }

    private IEnumerator HideGlow()
    {
        starChestView.GlowImage.Active = false;
        yield break;
    }

    /// <summary>Keeps a chest on its pedestal, which is painted on the background image and moves when a tall app window enlarges that image.</summary>
    private sealed class ChestPositioner : Component, ILateUpdate
    {
        private const float DefaultBackgroundHeight = 1280, MaxSpread = 1.2f;

        private float initialChestOffsetX;

        protected override void OnStart() => initialChestOffsetX = ((Element)Object).Offset.X;

        public void LateUpdate()
        {
            var chest = (Element)Object;
            // Works from the initial offset, so repeated frames don't add up. At height 1408 the
            // factor is 1.1 and an offset of -200 becomes -220. Heights below 1280 leave it
            // unchanged, and the factor stops at 1.2.
            var x = initialChestOffsetX * Math.Clamp(((Element)chest.Parent!).Height / DefaultBackgroundHeight, 1, MaxSpread);
            if (x != chest.Offset.X) chest.Offset = (x, chest.Offset.Y);
        }
    }
}
