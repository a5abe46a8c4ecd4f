/*
 * Puts the timed chest on the main page and turns the state that TimedWinChest stores into an
 * icon, a window and rewards. SubscribeToWins counts wins on the level map's side, while AddTo
 * creates the component only if the settings switch the chest on; the two sides meet only in the
 * stored state. The chest is either running, open or out of time. A running chest shows a
 * countdown, and the other two states show a badge and a button that leads through daryaftOption
 * to a new period.
 */
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// Adds the <see cref="TimedWinChest"/> to the main page, with an icon and a window. This chest opens if the player wins enough levels in time.
/// </summary>
public sealed class sandughBordZD : Component
{
    private readonly MainPageController page;
    private readonly new_sandoogh cards;
    private readonly MainPageIcon icon;

    private sandughBordZD(MainPageController page, new_sandoogh cards)
    {
        this.page = page;
        this.cards = cards;
        icon = page.Add(new MainPageIcon("SandughBordZamandar", IconSlot.WinChest, TimedWinChest.Kind.ClosedSpriteName, "", chekBord)
        {
            GetBadgeCount = static () => IsPeriodRunning ? 0 : NotificationBadge.SpecialCountForExclamationMark,
            GetCountdownSeconds = static () => IsPeriodRunning ? TimedWinChest.RemainingSeconds : null,
        });
    }

    public static void AddTo(MainPageController page, MainPageChests chests)
    {
        if (TimedWinChest.CurrentSettings.sandughBordZ_active) page.Add(new sandughBordZD(page, chests.ChestRewardPresenter));
    }

    /// <summary>
    /// One win can be saved more than once, so only its first save counts. CountWin itself ignores
    /// wins while the chest is switched off, already open or out of time.
    /// </summary>
    public static void SubscribeToWins(LevelMapUi levelMapUi) => levelMapUi.Manager.SavingNewWin.Add(static gain =>
    {
        if (gain.IsFirstSaveOfWin) TimedWinChest.CountWin();
    });

    /// <summary>
    /// False both for an open chest and for one that ran out of time. Code that must tell these
    /// apart checks IsOpen first.
    /// </summary>
    private static bool IsPeriodRunning => !TimedWinChest.IsOpen && !TimedWinChest.sandughBordZ_etmamTime;

    protected override void OnStart()
    {
        // Only the very first period starts by itself. A period that has run out stays that way
        // until the player presses the button in the window.
        if (!TimedWinChest.HasPeriodBegun)
        {
            TimedWinChest.StartWinCountingPeriod();
            World.Current.Storage.TrySave();
        }
        UpdateIcon();
    }

    private void UpdateIcon()
    {
        icon.IconImage.ShowSprite(TimedWinChest.IsOpen ? TimedWinChest.Kind.OpenSpriteName : TimedWinChest.Kind.ClosedSpriteName);
        // The icon isn't updated when the time runs out, so the caption for that case is already
        // set while the period is still running.
        icon.Caption = TimedWinChest.IsOpen ? "باز کن!" : "تمام شد";
    }

    private void chekBord() => page.Windows.Open(chekSandugh());

    /// <summary>
    /// The text, picture and button are chosen from the state at the moment of opening; only the
    /// time label follows later changes.
    /// </summary>
    private Window chekSandugh()
    {
        var requiredWins = TimedWinChest.CurrentSettings.sandughBordZ_tedadBordLazem;
        var text = TimedWinChest.IsOpen ? "آفرین! صندوق مال توست."
            : IsPeriodRunning ? $"{requiredWins} مرحلهٔ تازه ببر و سه کارت بگیر." : "وقت تمام شد. از نو شروع کن!";
        var window = WindowBuilder.CreateWindow("panel_kolliMohtava", TimedWinChest.Kind.Title, (WindowParts.DefaultWindowWidth, 690),
            WindowParts.CreateLightRays((0, 220), 440, Palette.Gold.WithAlpha(0.3f)),
            new Image("chest", TimedWinChest.IsOpen ? TimedWinChest.Kind.OpenSpriteName : TimedWinChest.Kind.ClosedSpriteName)
            {
                Anchor = Anchor.Top, Offset = (0, 86), Size = (260, 260), IsGrey = TimedWinChest.sandughBordZ_etmamTime,
            },
            new Label(TimedWinChest.IsOpen ? "tabrikKasbeBordLazem" : "txt", text, TextStyles.Heading)
            {
                Anchor = Anchor.Top, Offset = (0, 364), Size = (570, 90), WrapsLines = true, MinFontSize = 22,
            },
            CreateWinsBar(requiredWins));
        // The button is added after the window exists, because its handler needs the window in
        // order to close it.
        if (IsPeriodRunning) window.Add(CreateRemainingTimeLabel());
        else window.Add(WindowParts.CreateMainButton("btn_daryaft", TimedWinChest.IsOpen ? "بگیر" : "از نو", () => daryaftOption(window)));
        return window;
    }

    private static Label CreateRemainingTimeLabel()
    {
        var time = new Label("SandughBordZ_timeBox", "", TextStyles.Title) { Anchor = Anchor.Top, Offset = (0, 560) };
        time.Add(new ValueWatcher<long>(static () => TimedWinChest.RemainingSeconds, left => time.ShowTime(left)));
        return time;
    }

    /// <summary>
    /// The label gives the exact count, while the bar moves in stages. With 3 of 10 wins the ratio
    /// is 0.3, which gives 2 segments and a fill of 0.4.
    /// </summary>
    private static ProgressBar CreateWinsBar(int requiredWins)
    {
        var count = new Label("tex_tedadBordKasbSHode", $"{TimedWinChest.WinCount}/{requiredWins}", TextStyles.CounterNumber with { FontSize = 30 });
        var bar = new ProgressBar("panel_BordBar", Skin.GreenBar) { Anchor = Anchor.Top, Offset = (0, 478), Size = (500, 52), Children = [count] };
        // While the chest is closed, the bar is filled to at most 80%.
        var fill = TimedWinChest.IsOpen ? 1 : 0.2f * TimedWinChest.CountFilledBarSegments(TimedWinChest.WinCount, requiredWins);
        bar.Animate(0.7f, progress => bar.Progress = fill * progress).WithEase(Easings.OutCubic);
        return bar;
    }

    /// <summary>Gives the player the rewards if the chest is open, and starts the countdown for the next chest. Both are saved together.</summary>
    private void daryaftOption(Window window)
    {
        window.Close();
        Reward[]? given = null;
        // The batch keeps the reward and the reset together. If only the reward were stored, the
        // chest would still be open and could be emptied again.
        using (World.Current.Storage.BeginBatch())
        {
            // Must run before StartWinCountingPeriod, which closes the chest; in the other order
            // the player would get nothing. If the time ran out, given stays null and only a new
            // period starts.
            if (TimedWinChest.IsOpen)
                given = new_sandoogh.card_sandoogh_show(TimedWinChest.Kind, new_sandoogh.Read_sandoogh_properties_new(TimedWinChest.Kind));
            TimedWinChest.StartWinCountingPeriod();
            World.Current.Storage.TrySave();
        }
        UpdateIcon();
        // The cards only display what has already been stored, so leaving the game while they are
        // shown doesn't cost the player the reward.
        if (given != null) cards.ShowRewardCards(TimedWinChest.Kind, given);
    }
}
