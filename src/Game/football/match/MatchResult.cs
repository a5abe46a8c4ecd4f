/*
 * Builds the whole result view in the constructor, from the score and an optional prize. Without a
 * prize, the inner box holds advice; with one, it holds the prize cards and the experience bar,
 * and the newspaper button and two counters are added. The prize must already be booked when the
 * view is created, because the counters and the bar subtract it from the current totals to find
 * where to start counting.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The end of a match: who has won, and what it has brought.</summary>
internal sealed class MatchResult : Element
{
    /// <summary>The alpha of a prize that a win would have brought.</summary>
    private const float NotWon = 0.45f;

    private readonly Stadium stadium;

    /// <param name="prize">Null after a practice.</param>
    public MatchResult(Stadium stadium, Rival me, Rival rival, ShootOut score, MatchPrize? prize, Action again) : base("Panel_game_end")
    {
        // The field is for callbacks that play sounds later, after the constructor has returned.
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        Back = stadium.ReturnToLobby;
        var title = Props.Line(score.bordi ? "برنده شدی!" : score.IsDrawn ? "مساوی شد" : "این بار نشد", Type.PinkTitle, 340,
            "txt_geme_end_title");
        var coach = score.bordi ? "fb_coach_happy" : score.IsDrawn ? "fb_coach_talk" : "fb_coach_sad";
        // Alone, the button stands in the middle at 360. With a prize it moves to 264, so that it
        // and the newspaper button at 456 are both 96 away from the middle.
        var next = Parts.Round("btn_tekrar", Skin.RoundViolet, "refresh", 76, again).Titled("دوباره").At(prize == null ? 360 : 264, 1194);
        // A league takes its entry again.
        next.TakesMoney = prize != null;
        var stage = Props.Stage().With(
            Parts.Rays(860, score.bordi ? 0.55f : 0.15f).At(360, 250), Parts.Box(Skin.Window, 652, 664).At(360, 742),
            Props.Figure(coach, 124, 418, 0.78f), Mine(me, hasLost: !score.bordi && !score.IsDrawn),
            Parts.Icon(score.bordi ? "trophy_gold" : "fb_ball", score.bordi ? 190 : 100).At(592, score.bordi ? 334 : 368).Popping(0.3f),
            Props.Ribbon(title, 436).At(360, 448),
            new Label($"{score.OurGoals}", Type.Amount with { Size = 108 }).At(418, 588), new Label("-", Type.Number).At(360, 586),
            new Label($"{score.TheirGoals}", Type.Number with { Size = 108 }).At(302, 588),
            Side(me, score.Ours, 1), Side(rival, score.Theirs, -1),
            Parts.Box(Skin.Inner, 588, 262).At(360, 858).With(prize == null ? Advice(score) : Prizes(prize)),
            Dialog.Onward("btn_daryaft_coin_va_tajrobe", "ادامه", stadium.ReturnToLobby).At(360, 1076), next);
        if (prize != null)
        {
            void Read() => stadium.Open(Newspaper.ruzname_show(me, rival, score, again));
            stage.With(Parts.Round("btn_ruzname", Skin.RoundBlue, "news", 76, Read).Titled("روزنامه").At(456, 1194),
                Counter("gem", Wallet.Gems.Amount, prize.Gems, ui_sound.Coins, 0.2f).At(116, 48),
                Counter("cup", Career.MyCup, prize.Cups, ui_sound.Cups, 0.3f).At(600, 48));
        }
        this.With(new Scenery("stadium", "fb_stadium_night") { Reach = float.PositiveInfinity }, stage);
        if (score.bordi) Add(new Confetti("confetti"));
        // The crowd has gone home.
        Audio.PlayMusic("music_map");
        Audio.Play(score.bordi ? "Win" : score.IsDrawn ? "notification" : "Lose");
    }

    /// <summary>
    /// The array is built on each read, so its last entry follows the player's current picture.
    /// </summary>
    public static string[] Sheets => ["football", "fb_stadium_night", "fb_coach_happy", Rival.Me.Player.Picture];

    /// <summary>The player's character; after a defeat the captain, who turns his back on us.</summary>
    private static Image Mine(Rival me, bool hasLost)
    {
        // The two pictures need different scales: 1 for the kicker and 1.16 for the character.
        var figure = Props.Figure(hasLost ? $"fb_kicker_{me.Team.Key}_stand" : me.Player.Picture, 366, 398, hasLost ? 1 : 1.16f);
        figure.KeepAspect = true;
        return figure;
    }

    /// <summary>
    /// Direction 1 puts the side at x = 548 and -1 at 172, matching the goal numbers at 418 and
    /// 302. It also moves the crest to the outer edge. There are as many lights as kicks recorded
    /// for that side.
    /// </summary>
    private static Element Side(Rival side, IReadOnlyList<bool> kicks, int direction) => new Element("side") { Size = (220, 200) }
        .With(side.Portrait(112).FromTop(0, 56), Parts.Icon(side.Team.Crest, 66).FromTop(60 * direction, 80),
            Props.Line(side.Name, Type.Heading with { Size = 28 }, 200).FromTop(0, 132),
            Scoreboard.Lights(kicks, kicks.Count).FromTop(0, 178))
        .At(360 + 188 * direction, 610);

    /// <summary>
    /// A draw gets the same advice as a defeat, because only bordi is checked.
    /// </summary>
    private static IEnumerable<Element> Advice(ShootOut score) =>
    [
        Parts.Lines(score.bordi
            ? "آفرین! حالا آمادهٔ مسابقه هستی. آنجا هر برد الماس، جام و یک صندوق دارد."
            : "تمرین برای همین است! کارتها را پیش از انتخاب جای توپ بزن تا کمکت کنند.", Type.Name, 550, 200),
    ];

    private IEnumerable<Element> Prizes(MatchPrize prize)
    {
        // Without a chest, the free kind lends its picture, so that the card still shows what a
        // win could bring.
        var chest = (prize.Chest ?? SandooghKind.etaye_sandoogh_free).Picture(92);
        chest.Alpha = prize.HasRoom ? 1 : NotWon;
        // There are three cases: no chest was won, the chest has a place, or it was won but there
        // is no room for it.
        var words = prize.Chest == null ? "اگر ببری" : prize.HasRoom ? $"صندوق {prize.Chest.Name}" : "جا نداری";
        yield return Card(chest, 110, Props.Line(words, Props.Small, 150, "txt_sandoogh_name_etaShode"));
        yield return Counted("gem", 294, prize.Gems);
        yield return Counted("cup", 478, prize.Cups);

        var bar = new Bar("bar", Skin.VioletBar) { Size = (500, 42) }.At(278, 206);
        var text = Props.Line("", Props.Small, 300, "txt_tajrobe_result_game").At(278, 204);
        var star = Props.LevelStar(0, 76).At(528, 204);
        // The current experience already contains the prize, so the bar starts at the value from
        // before the match.
        var before = Career.currentValueTajrobe - prize.Experience;
        // Fills the empty text and the star at once. Otherwise they would show nothing useful
        // during the half second before the animation.
        Show(0);
        bar.Animate(2, Show).After(0.5f);
        World.Current.Tweens.After(0.5f, () => stadium.Sounds.Play(ui_sound.Experience), bar);
        yield return bar;
        yield return text;
        yield return star;

        void Show(float share)
        {
            // The cast drops fractions: with a prize of 17, a share of 0.5 adds 8. A share of 1
            // adds all 17, so the bar ends at the current experience.
            var now = before + (int)(prize.Experience * share);
            // The remainder makes the bar start again at each new level. If a level took 100
            // points, 90 would fill it to 0.9 and 110 to 0.1. The division needs the float, since
            // whole numbers would give 0.
            bar.Value = now % Career.ExperiencePerLevel / (float)Career.ExperiencePerLevel;
            text.Text = $"تجربه {now % Career.ExperiencePerLevel} از {Career.ExperiencePerLevel}";
            ((Label)star.Children[0]).Text = $"{Career.LevelOf(now)}";
        }
    }

    /// <summary>All that the player has of something, counting up by what was won.</summary>
    private CounterPill Counter(string icon, int now, int won, int clip, float stepSeconds)
    {
        var pill = new CounterPill($"{icon}_result_game", icon) { Text = Figures.Grouped(now - won) };
        var pulse = pill.Number.Add(new motion_zaraban_ui { ejzeScale = false });
        // When nothing was won, the starting text already equals the current amount, so no
        // counting is needed.
        if (won > 0) pulse.Later(0.3f, () => pulse.Run(stadium.Sounds.CountResult(pill.Number, now - won, won, clip, stepSeconds, pulse)));
        return pill;
    }

    private static Element Counted(string picture, float x, int won)
    {
        var icon = Parts.Icon(picture, 88);
        icon.Alpha = won > 0 ? 1 : NotWon;
        return Card(icon, x, won > 0 ? Props.Line($"+{Figures.Grouped(won)}", Type.Number with { Size = 32 }, 150) : Props.Line("اگر ببری", Props.Small, 150));
    }

    /// <summary>
    /// The value for Popping falls as x grows: 0.59 at x = 110, 0.406 at 294 and 0.222 at 478.
    /// </summary>
    private static Element Card(Image picture, float x, Label amount) =>
        Parts.Box(Skin.Card, 168, 140).With(picture.FromTop(0, 54), amount.FromTop(0, 106)).At(x, 90).Popping(0.7f - x / 1000);
}
