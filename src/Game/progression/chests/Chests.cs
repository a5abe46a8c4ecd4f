using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>The two chests of the main page, and the new stars on their way into one of them.</summary>
public sealed class Chests : Component
{
    private readonly ChestView starView = new("SandughSetare", ChestKind.Star, new ChestCounter("SandughSetare_counter", Skin.GoldBar, "star"),
        static counter => $"با {counter.Missing} ستارهٔ دیگر باز میشود");

    private readonly ChestView levelView = new("SandughMarhale", ChestKind.Level, new ChestCounter("SandughMarhale_counter", Skin.GreenBar, "flag"),
        static counter => counter.Needed < Main_marhaleHA.number_start_marhaleCup
            ? $"بعد از مرحله {counter.Needed} باز میشود"
            : $"از مرحله {counter.Needed} نوبت جام است");

    /// <summary>Darkens the page behind flying stars.</summary>
    private readonly Cover blackBackgroungStarUI = new("blackBackgroungStarUI", Palette.Night.WithAlpha(0.45f))
    {
        Active = false, Touchable = false, Components = [new FadingIn()],
    };

    private readonly SandooghMarhale levelChest;
    private readonly StarFlyController flight;

    private Chests(Page page, Element start)
    {
        var cup = ChestView.Standing("Panel_SandughMarhale_CUP", "trophy_gold");
        cup.Click.AddRange(cup.Add(new pressIcon()).change_scale, () => page.Windows.OpenOnce(StartButton.CupWindow()));
        page.main_form.Add(blackBackgroungStarUI);
        page.Put(Spot.LevelChest, new Element("pedestal") { Size = default, Children = [levelView, cup] }).Add(new OnPedestal());
        page.Put(Spot.StarChest, starView).Add(new OnPedestal());

        Cards = new new_sandoogh(page, start);
        Star = page.Add(new SandooghSetare(starView));
        levelChest = page.Add(new SandooghMarhale(levelView, cup));
        flight = page.Add(new StarFlyController(start, starView.Counter));
        page.main_form.Add(flight.Space);
        starView.Full.Click.AddRange(Star.reset_Sandugh, () => Cards.Display_sandoogh_card_setare(Star));
        levelView.Full.Click.AddRange(levelChest.reset_Sandugh, () => Cards.OpenLevelChest91(levelChest));

        page.Restored.Add(Refresh);
        page.Turns.Add(Turn.Stars, afzayesh_level_morvo);
        page.Turns.Add(Turn.Last, End);
    }

    public SandooghSetare Star { get; }

    /// <summary>Gives and shows the cards of any chest.</summary>
    public new_sandoogh Cards { get; }

    public static Chests AddTo(Page page, StartButton start) => page.Add(new Chests(page, start.View));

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
            blackBackgroungStarUI.Active = starView.Light.Active = true;
            yield return flight.LaunchStars(NewStars.Count);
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

    private IEnumerator End()
    {
        if (NewStars.Count > 0) NewStars.End();
        starView.Light.Active = false;
        yield break;
    }

    /// <summary>In a tall window the garden is larger than the page, and its pedestals stand further apart.</summary>
    private sealed class OnPedestal : Component, ILateUpdate
    {
        private const float GardenHeight = 1280, Widest = 1.2f;

        private float apart;

        protected override void OnStart() => apart = ((Element)Object).Offset.X;

        public void LateUpdate()
        {
            var chest = (Element)Object;
            var x = apart * Math.Clamp(((Element)chest.Parent!).Height / GardenHeight, 1, Widest);
            if (x != chest.Offset.X) chest.Offset = (x, chest.Offset.Y);
        }
    }
}
