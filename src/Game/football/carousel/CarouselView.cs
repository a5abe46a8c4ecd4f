/*
 * Shows the team's characters and a world cup trophy as a row of stands that slides sideways.
 * Rules holds the page that has been chosen, while the page field holds the position that is drawn
 * and catches up with it. An arrow, or a press on a neighbouring stand, goes through Turn, which
 * moves Rules, stores a playable character and animates Place. A purchase ends in Welcome, which
 * rebuilds the stands through Refresh. Turn and Refresh raise Changed.
 */
using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>The team's characters on their cakes: one in the light, its neighbours beside it.</summary>
internal sealed class CarouselView : Element
{
    private const float Seconds = 0.4f;

    private readonly Stadium stadium;
    private readonly Squad team = Career.Team;
    private readonly Element stands = Props.Stage("stands");
    private readonly Label name = Props.Line("", Type.PinkTitle with { Size = 40 }, 190, "txt_bazikon");
    private readonly Button next_btn, back_btn, btn_next_person_worldCup, btn_back_person_worldCup;
    /// <summary>
    /// The drawn position in stands, with fractions during a slide: 1.5 lies midway between the
    /// stands at index 1 and 2.
    /// </summary>
    private float page;
    private Tween? slide;

    public CarouselView(Stadium stadium) : base("carousel")
    {
        this.stadium = stadium;
        Size = (720, 1280);
        Rules = new Carousel(team, Career.entekhabMainPlayer);
        page = Rules.Page;
        // The arrows take their delegates from Rules here, so Rules must already be set.
        next_btn = Arrow("next_btn", "arrow_left", 52, Rules.onClick_next_bazikon);
        back_btn = Arrow("back_btn", "arrow_right", 668, Rules.onClick_back_bazikon);
        btn_next_person_worldCup = Arrow("btn_next_person_worldCup", "trophy_gold", 52, Rules.btn_next_person_worldCup_click);
        btn_back_person_worldCup = Arrow("btn_back_person_worldCup", "arrow_right", 668, Rules.btn_back_person_worldCup_click);
        this.With(Parts.Rays(640, 0.45f).At(360, 500), stands, Ball().At(252, 650), Props.Ribbon(name, 270, 76).At(360, 756),
            next_btn, back_btn, btn_next_person_worldCup, btn_back_person_worldCup);
        // Raises Changed before anyone outside can subscribe, so an owner must read the first
        // state itself.
        Refresh();
    }

    public Carousel Rules { get; }

    /// <summary>Another character is on show, or the same one has been bought.</summary>
    public Signal Changed { get; } = new();

    public void Turn(Action move)
    {
        move();
        if (Rules.CanPlay) Career.entekhabMainPlayer = Rules.mainPlayerUI;
        Audio.Play("swish_1");
        // A copy, because Place overwrites page during the slide. A press at 0.6 on the way to 1
        // thus continues from 0.6 to 2 without a jump.
        var from = page;
        slide?.Cancel();
        slide = this.Animate(Seconds, share => Place(float.Lerp(from, Rules.Page, share))).With(Eases.OutCubic).Then(ShowPage);
        Changed.Raise();
    }

    /// <summary>The character on show has just become the player's.</summary>
    public void Welcome()
    {
        if (Rules.CanPlay) Career.entekhabMainPlayer = Rules.mainPlayerUI;
        Refresh();
        Add(new Sparkle("MagicAura_B_Runic_BazikonUnlocK_eFECT", 18).At(360, 520));
        // The coins are heard first.
        Audio.Play("reward", after: 0.35f);
    }

    public void Refresh()
    {
        // The trophy goes last, so a stand's index matches its page: after five players it has
        // index 5. The covers must be added before Place, which looks them up.
        stands.Emptied().With(team.Players.Select(Stand)).With(WorldCup());
        foreach (var (at, stand) in stands.Children.Index()) stand.Add(Beside(at));
        Place(page);
        ShowPage();
        Changed.Raise();
    }

    private Button Arrow(string button, string icon, float x, Action move) =>
        Parts.Round(button, Skin.RoundOrange, icon, 78, () => Turn(move)).At(x, 400);

    private static Button Ball()
    {
        var ball = new Button("lobby_ball", "fb_ball") { Size = (66, 66) };
        ball.Click.Add(() =>
        {
            ball.StopMotion();
            ui_motion.xy_motion_call(ball);
            ball.MoveTo(Vector2.Zero, 0.7f).With(Eases.OutElastic);
            Audio.Play("kick", Strength.Soft);
        });
        return ball;
    }

    private Element Stand(Footballer player)
    {
        var stand = Cake($"bazikon_{player.Number}").With(Props.Figure(player.Picture, 0, 0, 1.22f));
        if (player.IsOwned) return stand;
        var buy = Props.Priced($"btn_kharid_bazikon{player.Place}", Skin.Violet, player.Price, "coin", () => Offer(player), 230);
        // The shift below moves whichever child Props.Priced added last.
        buy.Size = (230, 72);
        ((Element)buy.Children[^1]).Offset = (60, 32);
        return stand.With(Parts.Icon("lock", 110).At(0, -96), buy.At(0, 8));
    }

    /// <summary>
    /// The cup count is fixed in the text until Refresh builds the stand again.
    /// </summary>
    private static Element WorldCup() => Cake("person_worldCup").With(
        Parts.Icon("trophy_gold", 330).At(0, -150), Props.Line($"{Career.MyCup} جام", Type.Amount, 260).At(0, -346));

    private static Element Cake(string stand) => new Element(stand) { Size = (0, 0) }.With(Props.Podium(0, 0, 0.84f));

    /// <summary>Covers whoever isn't on show: a press on them, or on their price, does what the arrow above them does.</summary>
    private Element Beside(int at) => new Element("beside")
    {
        Size = (360, 490), IsTarget = true, Components = [new TouchEvents { Clicked = _ => ArrowTo(at)?.Press() }],
    }.At(0, -160);

    /// <summary>
    /// Returns null for the stand on show, so its cover does nothing. A press further along takes
    /// next_btn while HasNext is true, and the trophy's arrow otherwise.
    /// </summary>
    private Button? ArrowTo(int at) => at.CompareTo(Rules.Page) switch
    {
        > 0 => Rules.HasNext ? next_btn : btn_next_person_worldCup,
        < 0 => Rules.person_worldCup ? btn_back_person_worldCup : back_btn,
        _ => null,
    };

    private void Offer(Footballer player) => stadium.Open(new Purchase(stadium, "Panel_lock_kharid_bazikon", player.Name,
        Parts.Icon(player.Picture, 270), $"شمارهٔ {player.Number} {team.Name} از این پس گلهایت را جشن میگیرد.", player.Price, () =>
        {
            // The card is added before Welcome, which reads ownership again to remove the lock and
            // price.
            Locker.Add(player.Card, 1);
            group_mgr.NotePurchase(team.NewsName, $"bazikon{Array.IndexOf(team.Players, player) + 1}");
            Welcome();
        }));

    private void Place(float at)
    {
        page = at;
        foreach (var (index, stand) in stands.Children.Cast<Element>().Index())
        {
            var away = MathF.Abs(index - page);
            var near = MathF.Min(away, 1);
            stand.Active = away < 1.95f;
            // Under half a step from the centre the cover is off, so the price button can be
            // pressed.
            stand.Find("beside")!.Active = away >= 0.5f;
            // Higher indexes lie further left, matching the arrows: at page 2, stand 3 is at x 108
            // and stand 1 at 612.
            stand.At(360 - (index - page) * 252, float.Lerp(668, 644, near));
            // The second factor shrinks stands beyond one step: at 1.5 the scale is 0.54 × 0.5 =
            // 0.27, and near the cut-off of 1.95 almost nothing is left to vanish.
            stand.Scale = new Vector2(float.Lerp(1, 0.54f, near) * MathF.Min(1, 2 - away));
        }
    }

    private void ShowPage()
    {
        name.Text = Rules.person_worldCup ? "جام جهانی" : Rules.mainPlayerUI.Name;
        // Both forward arrows sit at x 52 and both backward ones at 668, so these flags decide
        // which of each pair is seen.
        next_btn.Active = Rules.HasNext;
        back_btn.Active = Rules.HasBack;
        btn_next_person_worldCup.Active = Rules.LeadsToWorldCup;
        btn_back_person_worldCup.Active = Rules.person_worldCup;
    }
}
