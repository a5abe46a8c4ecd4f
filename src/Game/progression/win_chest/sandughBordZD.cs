using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>The icon and the window of the <see cref="WinChest"/>.</summary>
public sealed class sandughBordZD : Component
{
    private readonly Page page;
    private readonly new_sandoogh cards;
    private readonly PageIcon icon;

    private sandughBordZD(Page page, new_sandoogh cards)
    {
        this.page = page;
        this.cards = cards;
        icon = page.Add(new PageIcon("SandughBordZamandar", IconSlot.WinChest, WinChest.Kind.ClosedSprite, "", chekBord)
        {
            BadgeCount = static () => IsRunning ? 0 : NotificationBadge.ExclamationMark, CountdownSeconds = static () => IsRunning ? WinChest.SecondsLeft : null,
        });
    }

    public static void AddTo(Page page, Chests chests)
    {
        if (WinChest.Rules.sandughBordZ_active) page.Add(new sandughBordZD(page, chests.CardRewards));
    }

    public static void CountWinsOf(LevelSceneContext stage) => stage.Manager.SavingNewWin.Add(static gain =>
    {
        if (gain.IsFirstSave) WinChest.CountWin();
    });

    private static bool IsRunning => !WinChest.IsOpen && !WinChest.sandughBordZ_etmamTime;

    protected override void OnStart()
    {
        if (!WinChest.HasBegun)
        {
            WinChest.StartPeriod();
            World.Current.Store.TrySave();
        }
        UpdateIcon();
    }

    private void UpdateIcon()
    {
        icon.IconImage.Show(WinChest.IsOpen ? WinChest.Kind.OpenSprite : WinChest.Kind.ClosedSprite);
        icon.Caption = WinChest.IsOpen ? "باز کن!" : "تمام شد";
    }

    private void chekBord() => page.Windows.Open(chekSandugh());

    private Window chekSandugh()
    {
        var needed = WinChest.Rules.sandughBordZ_tedadBordLazem;
        var words = WinChest.IsOpen ? "آفرین! صندوق مال توست."
            : IsRunning ? $"{needed} مرحلهٔ تازه ببر و سه کارت بگیر." : "وقت تمام شد. از نو شروع کن!";
        var window = Panels.Window("panel_kolliMohtava", WinChest.Kind.Title, (MenuParts.Width, 690),
            MenuParts.Rays((0, 220), 440, Palette.Gold.WithAlpha(0.3f)),
            new Image("chest", WinChest.IsOpen ? WinChest.Kind.OpenSprite : WinChest.Kind.ClosedSprite)
            {
                Anchor = Anchor.Top, Offset = (0, 86), Size = (260, 260), IsGrey = WinChest.sandughBordZ_etmamTime,
            },
            new Label(WinChest.IsOpen ? "tabrikKasbeBordLazem" : "txt", words, TextStyles.Heading)
            {
                Anchor = Anchor.Top, Offset = (0, 364), Size = (570, 90), Wraps = true, MinFontSize = 22,
            },
            WinsBar(needed));
        if (IsRunning) window.Add(TimeLeft());
        else window.Add(MenuParts.MainButton("btn_daryaft", WinChest.IsOpen ? "بگیر" : "از نو", () => daryaftOption(window)));
        return window;
    }

    private static Label TimeLeft()
    {
        var time = new Label("SandughBordZ_timeBox", "", TextStyles.Title) { Anchor = Anchor.Top, Offset = (0, 560) };
        time.Add(new ValueWatcher<long>(static () => WinChest.SecondsLeft, left => time.WriteTime(left)));
        return time;
    }

    private static ProgressBar WinsBar(int needed)
    {
        var count = new Label("tex_tedadBordKasbSHode", $"{WinChest.Wins}/{needed}", TextStyles.Counter with { Size = 30 });
        var bar = new ProgressBar("panel_BordBar", Skin.GreenBar) { Anchor = Anchor.Top, Offset = (0, 478), Size = (500, 52), Children = [count] };
        // Only an open chest has a full bar.
        var fill = WinChest.IsOpen ? 1 : 0.2f * WinChest.BarStage(WinChest.Wins, needed);
        bar.Animate(0.7f, share => bar.Value = fill * share).WithEase(Eases.OutCubic);
        return bar;
    }

    /// <summary>Empties the chest and gives its cards in one save.</summary>
    private void daryaftOption(Window window)
    {
        window.Close();
        Reward[]? given = null;
        using (World.Current.Store.Batch())
        {
            if (WinChest.IsOpen)
                given = new_sandoogh.card_sandoogh_show(WinChest.Kind, new_sandoogh.Read_sandoogh_properties_new(WinChest.Kind));
            WinChest.StartPeriod();
            World.Current.Store.TrySave();
        }
        UpdateIcon();
        if (given != null) cards.ShowCards(WinChest.Kind, given);
    }
}
