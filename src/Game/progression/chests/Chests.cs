/*
 * Builds the star chest and the level chest with its cup button, and connects them to the main
 * page's events. A click on a full chest first resets that chest and then asks the shared
 * CardRewards to show its cards. When results are shown, new stars go to the star chest and fly
 * over the darkened page, after which both chests are refreshed. A last step clears the stars and
 * the glow.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>The two chests of the main page, and the new stars on their way into one of them.</summary>
public sealed class Chests : Component
{
    private readonly ChestView starView = new("SandughSetare", ChestKind.Star, new ChestCounter("SandughSetare_counter", Skin.GoldBar, "star"),
        static counter => $"با {counter.RemainingCount} ستارهٔ دیگر باز میشود");

    /// <summary>
    /// Below number_start_marhaleCup the caption says that the chest opens after that level. From
    /// that number on it announces the cup instead, because LevelChest.IsHidden removes the chest
    /// once the cup has begun.
    /// </summary>
    private readonly ChestView levelView = new("SandughMarhale", ChestKind.Level, new ChestCounter("SandughMarhale_counter", Skin.GreenBar, "flag"),
        static counter => counter.RequiredCount < Main_marhaleHA.number_start_marhaleCup
            ? $"بعد از مرحله {counter.RequiredCount} باز میشود"
            : $"از مرحله {counter.RequiredCount} نوبت جام است");

    /// <summary>Darkens the page behind flying stars.</summary>
    private readonly Cover blackBackgroungStarUI = new("blackBackgroungStarUI", Palette.Night.WithAlpha(0.45f))
    {
        Active = false, Touchable = false, Components = [new FadeInAnimation()],
    };

    private readonly SandooghMarhale levelChest;
    private readonly StarFlyController starFlight;

    private Chests(Page page, Element start)
    {
        var cup = ChestView.CreateChestButton("Panel_SandughMarhale_CUP", "trophy_gold");
        cup.Clicked.AddRange(cup.Add(new pressIcon()).change_scale, () => page.Windows.OpenOnce(StartButton.CupWindow()));
        page.main_form.Add(blackBackgroungStarUI);
        page.PlaceInGarden(GardenPosition.LevelChest, new Element("pedestal") { Size = default, Children = [levelView, cup] }).Add(new PedestalPositioner());
        page.PlaceInGarden(GardenPosition.StarChest, starView).Add(new PedestalPositioner());

        CardRewards = new new_sandoogh(page, start);
        Star = page.Add(new SandooghSetare(starView));
        levelChest = page.Add(new SandooghMarhale(levelView, cup));
        starFlight = page.Add(new StarFlyController(start, starView.Counter));
        page.main_form.Add(starFlight.FlightLayer);
        // The order matters: reset_Sandugh empties the chest and records the current frame, and
        // TakeClaim89 accepts a claim only in that same frame.
        starView.FullChest.Clicked.AddRange(Star.reset_Sandugh, () => CardRewards.Display_sandoogh_card_setare(Star));
        levelView.FullChest.Clicked.AddRange(levelChest.reset_Sandugh, () => CardRewards.OpenLevelChest91(levelChest));

        page.ProgressRestored.Add(Refresh);
        page.Results.Add(ResultOrder.Stars, afzayesh_level_morvo);
        page.Results.Add(ResultOrder.Last, FinishNewStars);
    }

    public SandooghSetare Star { get; }

    /// <summary>Gives and shows the cards of any chest.</summary>
    public new_sandoogh CardRewards { get; }

    public static Chests AddTo(Page page, StartButton start) => page.Add(new Chests(page, start.View));

    /// <summary>
    /// Besides redrawing, this can write to storage, since each chest first brings its stored state
    /// in line with the player's level.
    /// </summary>
    private void Refresh()
    {
        Star.Refresh();
        levelChest.Refresh();
    }

    private IEnumerator afzayesh_level_morvo()
    {
        if (NewStars.Count == 0) yield break;
        if (NewStars.GiveToChest())
        {
            blackBackgroungStarUI.Active = starView.Glow.Active = true;
            yield return starFlight.LaunchStars(NewStars.Count);
            yield return after_starMotion();
        }
        yield return Wait.Seconds(0.5f);
    }

    private IEnumerator after_starMotion()
    {
        var dark = blackBackgroungStarUI.Alpha;
        yield return blackBackgroungStarUI.Animate(0.2f, share => blackBackgroungStarUI.Alpha = dark * (1 - share));
        blackBackgroungStarUI.Active = false;
        Refresh();
    }

    /// <summary>
    /// The stars are cleared here and not in afzayesh_level_morvo, which still needs their count
    /// for the flight.
    /// </summary>
    private IEnumerator FinishNewStars()
    {
        if (NewStars.Count > 0) NewStars.Clear();
        starView.Glow.Active = false;
        yield break;
    }

    /// <summary>In a tall window the garden is larger than the page, and its pedestals stand further apart.</summary>
    private sealed class PedestalPositioner : Component, ILateUpdate
    {
        private const float GardenHeight = 1280, MaxSpread = 1.2f;

        private float baseOffsetX;

        protected override void OnStart() => baseOffsetX = ((Element)Object).Offset.X;

        public void LateUpdate()
        {
            var chest = (Element)Object;
            // Scales the stored start offset, not the current one, so the factor doesn't
            // accumulate over frames. An offset of 100 becomes 110 at height 1408, and 120 from
            // height 1536 up.
            var x = baseOffsetX * Math.Clamp(((Element)chest.Parent!).Height / GardenHeight, 1, MaxSpread);
            if (x != chest.Offset.X) chest.Offset = (x, chest.Offset.Y);
        }
    }
}
