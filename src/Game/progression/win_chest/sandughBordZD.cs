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
        icon = page.Add(new PageIcon("SandughBordZamandar", IconPlace.WinChest, WinChest.Kind.Closed, "", chekBord)
        {
            Count = static () => IsRunning ? 0 : RedBadge.Mark, Countdown = static () => IsRunning ? WinChest.SecondsLeft : null,
        });
    }

    public static void AddTo(Page page, Chests chests)
    {
        if (WinChest.Rules.sandughBordZ_active) page.Add(new sandughBordZD(page, chests.Cards));
    }

    public static void Join(LevelStage stage) => stage.Manager.StoringNewWin.Add(static gain =>
    {
        if (gain.IsWin) WinChest.CountWin();
    });

    private static bool IsRunning => !WinChest.IsOpen && !WinChest.sandughBordZ_etmamTime;

    protected override void OnStart()
    {
        if (!WinChest.HasBegun)
        {
            WinChest.Begin();
            World.Current.Store.TrySave();
        }
        ShowIcon();
    }

    private void ShowIcon()
    {
        icon.Picture.Show(WinChest.IsOpen ? WinChest.Kind.Open : WinChest.Kind.Closed);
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
            new Image("chest", WinChest.IsOpen ? WinChest.Kind.Open : WinChest.Kind.Closed)
            {
                Anchor = Anchor.Top, Offset = (0, 86), Size = (260, 260), Grey = WinChest.sandughBordZ_etmamTime,
            },
            new Label(WinChest.IsOpen ? "tabrikKasbeBordLazem" : "txt", words, Type.Heading)
            {
                Anchor = Anchor.Top, Offset = (0, 364), Size = (570, 90), Wraps = true, SmallestSize = 22,
            },
            WinsBar(needed));
        if (IsRunning) window.Add(TimeLeft());
        else window.Add(MenuParts.MainButton("btn_daryaft", WinChest.IsOpen ? "بگیر" : "از نو", () => daryaftOption(window)));
        return window;
    }

    private static Label TimeLeft()
    {
        var time = new Label("SandughBordZ_timeBox", "", Type.Title) { Anchor = Anchor.Top, Offset = (0, 560) };
        time.Add(new Following<long>(static () => WinChest.SecondsLeft, left => time.WriteTime(left)));
        return time;
    }

    private static Bar WinsBar(int needed)
    {
        var count = new Label("tex_tedadBordKasbSHode", $"{WinChest.Wins}/{needed}", Type.Counter with { Size = 30 });
        var bar = new Bar("panel_BordBar", Skin.GreenBar) { Anchor = Anchor.Top, Offset = (0, 478), Size = (500, 52), Children = [count] };
        // Only an open chest has a full bar.
        var fill = WinChest.IsOpen ? 1 : 0.2f * WinChest.Stage(WinChest.Wins, needed);
        bar.Animate(0.7f, share => bar.Value = fill * share).With(Eases.OutCubic);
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
            WinChest.Begin();
            World.Current.Store.TrySave();
        }
        ShowIcon();
        if (given != null) cards.Show(WinChest.Kind, given);
    }
}
