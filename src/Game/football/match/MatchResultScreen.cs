using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The end of a match: who has won, and what it has brought.</summary>
internal sealed class MatchResultScreen : Element
{
    /// <summary>The alpha of a prize that a win would have brought.</summary>
    private const float NotWonOpacity = 0.45f;

    private readonly StadiumScene stadium;

    /// <param name="prize">Null after a practice.</param>
    public MatchResultScreen(StadiumScene stadium, MatchSide me, MatchSide rival, MatchScore score, MatchPrize? prize, Action again) : base("Panel_game_end")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        Back = stadium.ReturnToLobby;
        var title = FootballUi.TextLine(score.bordi ? "برنده شدی!" : score.IsDraw ? "مساوی شد" : "این بار نشد", TextStyles.PinkTitle, 340,
            "txt_geme_end_title");
        var coach = score.bordi ? "fb_coach_happy" : score.IsDraw ? "fb_coach_talk" : "fb_coach_sad";
        var next = UiParts.IconButton("btn_tekrar", Skin.RoundVioletButton, "refresh", 76, again).WithCaption("دوباره").At(prize == null ? 360 : 264, 1194);
        // A league takes its entry again.
        next.TakesMoney = prize != null;
        var stage = FootballUi.DesignArea().With(
            UiParts.Rays(860, score.bordi ? 0.55f : 0.15f).At(360, 250), UiParts.Box(Skin.WindowPanel, 652, 664).At(360, 742),
            FootballUi.CharacterImage(coach, 124, 418, 0.78f), PlayerFigure(me, hasLost: !score.bordi && !score.IsDraw),
            UiParts.Icon(score.bordi ? "trophy_gold" : "fb_ball", score.bordi ? 190 : 100).At(592, score.bordi ? 334 : 368).PopIn(0.3f),
            FootballUi.Ribbon(title, 436).At(360, 448),
            new Label($"{score.OurGoals}", TextStyles.Amount with { Size = 108 }).At(418, 588), new Label("-", TextStyles.Number).At(360, 586),
            new Label($"{score.TheirGoals}", TextStyles.Number with { Size = 108 }).At(302, 588),
            SideView(me, score.OurKicks, 1), SideView(rival, score.TheirKicks, -1),
            UiParts.Box(Skin.InnerPanel, 588, 262).At(360, 858).With(prize == null ? PracticeAdvice(score) : PrizeViews(prize)),
            Dialog.ForwardButton("btn_daryaft_coin_va_tajrobe", "ادامه", stadium.ReturnToLobby).At(360, 1076), next);
        if (prize != null)
        {
            void Read() => stadium.Open(Newspaper.ruzname_show(me, rival, score, again));
            stage.With(UiParts.IconButton("btn_ruzname", Skin.RoundBlueButton, "news", 76, Read).WithCaption("روزنامه").At(456, 1194),
                RisingCounter("gem", Wallet.Gems.Amount, prize.Gems, ui_sound.CoinsClip, 0.2f).At(116, 48),
                RisingCounter("cup", FootballCareer.MyCup, prize.Cups, ui_sound.CupsClip, 0.3f).At(600, 48));
        }
        this.With(new BackgroundImage("stadium", "fb_stadium_night") { VisibleWidth = float.PositiveInfinity }, stage);
        if (score.bordi) Add(new Confetti("confetti"));
        // The crowd has gone home.
        Audio.PlayMusic("music_map");
        Audio.Play(score.bordi ? "Win" : score.IsDraw ? "notification" : "Lose");
    }

    public static string[] RequiredSheets => ["football", "fb_stadium_night", "fb_coach_happy", MatchSide.Me.Player.SpriteName];

    /// <summary>The player's character; after a defeat the captain, who turns his back on us.</summary>
    private static Image PlayerFigure(MatchSide me, bool hasLost)
    {
        var figure = FootballUi.CharacterImage(hasLost ? $"fb_kicker_{me.Team.Key}_stand" : me.Player.SpriteName, 366, 398, hasLost ? 1 : 1.16f);
        figure.KeepAspect = true;
        return figure;
    }

    private static Element SideView(MatchSide side, IReadOnlyList<bool> kicks, int direction) => new Element("side") { Size = (220, 200) }
        .With(side.Portrait(112).FromTop(0, 56), UiParts.Icon(side.Team.CrestSprite, 66).FromTop(60 * direction, 80),
            FootballUi.TextLine(side.Name, TextStyles.Heading with { Size = 28 }, 200).FromTop(0, 132),
            Scoreboard.KickLights(kicks, kicks.Count).FromTop(0, 178))
        .At(360 + 188 * direction, 610);

    private static IEnumerable<Element> PracticeAdvice(MatchScore score) =>
    [
        UiParts.WrappedLabel(score.bordi
            ? "آفرین! حالا آمادهٔ مسابقه هستی. آنجا هر برد الماس، جام و یک صندوق دارد."
            : "تمرین برای همین است! کارتها را پیش از انتخاب جای توپ بزن تا کمکت کنند.", TextStyles.Name, 550, 200),
    ];

    private IEnumerable<Element> PrizeViews(MatchPrize prize)
    {
        var chest = (prize.Chest ?? FootballChestKind.etaye_sandoogh_free).CreateImage(92);
        chest.Alpha = prize.HasFreeSlot ? 1 : NotWonOpacity;
        var words = prize.Chest == null ? "اگر ببری" : prize.HasFreeSlot ? $"صندوق {prize.Chest.Name}" : "جا نداری";
        yield return PrizeCard(chest, 110, FootballUi.TextLine(words, FootballUi.Small, 150, "txt_sandoogh_name_etaShode"));
        yield return PrizeAmountCard("gem", 294, prize.Gems);
        yield return PrizeAmountCard("cup", 478, prize.Cups);

        var bar = new ProgressBar("bar", Skin.VioletBar) { Size = (500, 42) }.At(278, 206);
        var text = FootballUi.TextLine("", FootballUi.Small, 300, "txt_tajrobe_result_game").At(278, 204);
        var star = FootballUi.LevelStar(0, 76).At(528, 204);
        var before = FootballCareer.currentValueTajrobe - prize.Experience;
        Show(0);
        bar.Animate(2, Show).WithDelay(0.5f);
        World.Current.Tweens.CallAfter(0.5f, () => stadium.Sounds.Play(ui_sound.ExperienceClip), bar);
        yield return bar;
        yield return text;
        yield return star;

        void Show(float share)
        {
            var now = before + (int)(prize.Experience * share);
            bar.Value = now % FootballCareer.ExperiencePerLevel / (float)FootballCareer.ExperiencePerLevel;
            text.Text = $"تجربه {now % FootballCareer.ExperiencePerLevel} از {FootballCareer.ExperiencePerLevel}";
            ((Label)star.Children[0]).Text = $"{FootballCareer.LevelOf(now)}";
        }
    }

    /// <summary>All that the player has of something, counting up by what was won.</summary>
    private CounterPill RisingCounter(string icon, int now, int won, int clip, float stepSeconds)
    {
        var pill = new CounterPill($"{icon}_result_game", icon) { Text = NumberFormat.Grouped(now - won) };
        var pulse = pill.Number.Add(new motion_zaraban_ui { ejzeScale = false });
        if (won > 0) pulse.CallAfter(0.3f, () => pulse.RunCoroutine(stadium.Sounds.CountUp(pill.Number, now - won, won, clip, stepSeconds, pulse)));
        return pill;
    }

    private static Element PrizeAmountCard(string picture, float x, int won)
    {
        var icon = UiParts.Icon(picture, 88);
        icon.Alpha = won > 0 ? 1 : NotWonOpacity;
        return PrizeCard(icon, x, won > 0 ? FootballUi.TextLine($"+{NumberFormat.Grouped(won)}", TextStyles.Number with { Size = 32 }, 150) : FootballUi.TextLine("اگر ببری", FootballUi.Small, 150));
    }

    private static Element PrizeCard(Image picture, float x, Label amount) =>
        UiParts.Box(Skin.Card, 168, 140).With(picture.FromTop(0, 54), amount.FromTop(0, 106)).At(x, 90).PopIn(0.7f - x / 1000);
}
