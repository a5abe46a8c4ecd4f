namespace Tarnvik.Football;

/// <summary>The match in tomorrow's paper.</summary>
internal static class Newspaper
{
    /// <summary>Matches after which the paper can be passed on and leads to the next.</summary>
    private const int Known = 2;

    public static Dialog ruzname_show(Rival me, Rival rival, ShootOut score, Action again)
    {
        var hero = score.bordi || score.IsDrawn ? me : rival;
        var headline = score.IsDrawn ? "نبرد برابر در ورزشگاه!" : $"{hero.Team.Name} گل کاشت!";
        var (most, fewest) = (Math.Max(score.OurGoals, score.TheirGoals), Math.Min(score.OurGoals, score.TheirGoals));
        // Words stand between names and figures: a foreign name would draw the next figure to its other side.
        var report = $"بازی {me.Name} و {rival.Name} با نتیجهٔ {most} بر {fewest} تمام شد. هواداران تا شب شیرینی پخش کردند.";
        var paper = Parts.Box(Skin.Inner, 560, 560, "ruzname_3dAkharBazi").FromTop(0, 400).With(
            Props.Line("ورزش ترنویک", Type.Second, 400).FromTop(0, 42),
            Props.Line(headline, Type.Body with { Size = 46 }, 500).FromTop(0, 102),
            Parts.Box(Skin.MyRow, 500, 260).FromTop(0, 280).With(
                Parts.Icon(hero.Player.Picture, 236), Parts.Icon(me.Team.Crest, 110).FromTop(170, 130),
                Parts.Icon(rival.Team.Crest, 110).FromTop(-170, 130)),
            Parts.Lines(report, Type.Body, 500, 120).FromTop(0, 482));
        paper.Animate(0.7f, share =>
        {
            paper.Rotation = 2 + 720 * (1 - share);
            paper.Scale = new Vector2(share);
        }).With(Eases.OutCubic);
        var canPassOn = Career.sumOf_TedadeBazi > Known;
        var dialog = new Dialog("Panel_ruznameAkharBazi", "روزنامه", canPassOn ? 830 : 730).With(paper).Closable();
        if (!canPassOn) return dialog;
        var share = Props.Wide("Btn_share", Skin.Blue, "به دوستانت بگو", () => World.Current.Platform.Clipboard = Figures.InPersian($"{headline} {report}"));
        share.Click.Add(() => share.Text = "کپی شد");
        var next = Props.Wide("Btn_tekrar_scene", Skin.Green, "دوباره", dialog.Then(again));
        next.TakesMoney = true;
        return dialog.With(share.FromTop(144, 744), next.FromTop(-144, 744));
    }
}
