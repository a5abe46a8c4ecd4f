/*
 * Shows the team's characters and a closing trophy page as podiums that slide sideways.
 * PlayerCarousel holds the selected page, and this view holds scrollPosition, which trails behind
 * it during a slide. Arrow buttons call ChangePage, and a tap on a neighbour presses the matching
 * arrow, so both take the same path. ScrollTo lays out the podiums for a position, and Refresh
 * builds them again when ownership changes, as after a purchase.
 */
using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>The team's characters on their cakes: one in the light, its neighbours beside it.</summary>
internal sealed class PlayerCarouselView : Element
{
    private const float SlideSeconds = 0.4f;

    private readonly StadiumScene stadium;
    private readonly FootballTeam team = FootballCareer.Team;
    private readonly Element podiums = FootballUi.DesignArea("stands");
    private readonly Label name = FootballUi.TextLine("", TextStyles.PinkTitle with { Size = 40 }, 190, "txt_bazikon");
    private readonly Button next_btn, back_btn, btn_next_person_worldCup, btn_back_person_worldCup;
    private float scrollPosition;
    /// <summary>
    /// Kept so that the next page change can cancel a slide that is still running.
    /// </summary>
    private Tween? slideTween;

    public PlayerCarouselView(StadiumScene stadium) : base("carousel")
    {
        this.stadium = stadium;
        Size = (720, 1280);
        // The arrow buttons below bind to methods of this object, so it has to exist first.
        Carousel = new PlayerCarousel(team, FootballCareer.entekhabMainPlayer);
        scrollPosition = Carousel.PageIndex;
        next_btn = ArrowButton("next_btn", "arrow_left", 52, Carousel.onClick_next_bazikon);
        back_btn = ArrowButton("back_btn", "arrow_right", 668, Carousel.onClick_back_bazikon);
        btn_next_person_worldCup = ArrowButton("btn_next_person_worldCup", "trophy_gold", 52, Carousel.btn_next_person_worldCup_click);
        btn_back_person_worldCup = ArrowButton("btn_back_person_worldCup", "arrow_right", 668, Carousel.btn_back_person_worldCup_click);
        this.With(UiParts.Rays(640, 0.45f).At(360, 500), podiums, BallButton().At(252, 650), FootballUi.Ribbon(name, 270, 76).At(360, 756),
            next_btn, back_btn, btn_next_person_worldCup, btn_back_person_worldCup);
        Refresh();
    }

    public PlayerCarousel Carousel { get; }

    /// <summary>Another character is on show, or the same one has been bought.</summary>
    public Signal Changed { get; } = new();

    /// <summary>
    /// Runs the move first, so that the checks and the slide below use the new page. The main
    /// character changes only if CanPlay allows it.
    /// </summary>
    public void ChangePage(Action move)
    {
        move();
        if (Carousel.CanPlay) FootballCareer.entekhabMainPlayer = Carousel.mainPlayerUI;
        Audio.Play("swish_1");
        var from = scrollPosition;
        slideTween?.Cancel();
        // The target is read again at every step of the slide. The name and arrows change only
        // when the slide completes.
        slideTween = this.Animate(SlideSeconds, share => ScrollTo(float.Lerp(from, Carousel.PageIndex, share))).WithEase(Eases.OutCubic).Then(UpdateNameAndArrows);
        Changed.Raise();
    }

    /// <summary>The character on show has just become the player's.</summary>
    public void CelebrateUnlockedPlayer()
    {
        // Runs before Refresh, which raises Changed, so that listeners find the new main character
        // already saved.
        if (Carousel.CanPlay) FootballCareer.entekhabMainPlayer = Carousel.mainPlayerUI;
        Refresh();
        Add(new Sparkle("MagicAura_B_Runic_BazikonUnlocK_eFECT", 18).At(360, 520));
        // The coins are heard first.
        Audio.Play("reward", after: 0.35f);
    }

    /// <summary>
    /// Ownership decides whether a podium has a lock and a price, so the podiums are built anew.
    /// The scroll position is kept, and the row stays where it was, even in the middle of a slide.
    /// </summary>
    public void Refresh()
    {
        podiums.ClearChildren().With(team.Players.Select(PlayerPodium)).With(WorldCupPodium());
        // The position in the row doubles as the page number given to the touch area. Adding the
        // area last puts it above the price button.
        foreach (var (at, stand) in podiums.Children.Index()) stand.Add(NeighbourTouchArea(at));
        ScrollTo(scrollPosition);
        UpdateNameAndArrows();
        Changed.Raise();
    }

    private Button ArrowButton(string button, string icon, float x, Action move) =>
        UiParts.IconButton(button, Skin.RoundOrangeButton, icon, 78, () => ChangePage(move)).At(x, 400);

    private static Button BallButton()
    {
        var ball = new Button("lobby_ball", "fb_ball") { Size = (66, 66) };
        ball.Clicked.Add(() =>
        {
            // Without this, an earlier bounce that is still running would compete with the new
            // one.
            ball.StopMotion();
            ui_motion.xy_motion_call(ball);
            ball.MoveTo(Vector2.Zero, 0.7f).WithEase(Eases.OutElastic);
            Audio.Play("kick", SoundLevel.Soft);
        });
        return ball;
    }

    private Element PlayerPodium(Footballer player)
    {
        var stand = EmptyPodium($"bazikon_{player.Number}").With(FootballUi.CharacterImage(player.SpriteName, 0, 0, 1.22f));
        // An owned character needs no lock or price button.
        if (player.IsOwned) return stand;
        var buy = FootballUi.PriceButton($"btn_kharid_bazikon{player.TeamPosition}", Skin.VioletButton, player.Price, "coin", () => OfferPlayer(player), 230);
        buy.Size = (230, 72);
        ((Element)buy.Children[^1]).Offset = (60, 32);
        return stand.With(UiParts.Icon("lock", 110).At(0, -96), buy.At(0, 8));
    }

    private static Element WorldCupPodium() => EmptyPodium("person_worldCup").With(
        UiParts.Icon("trophy_gold", 330).At(0, -150), FootballUi.TextLine($"{FootballCareer.MyCup} جام", TextStyles.Amount, 260).At(0, -346));

    /// <summary>
    /// The podium has no size; its parts are placed relative to its origin, so ScrollTo can move
    /// and scale them as one.
    /// </summary>
    private static Element EmptyPodium(string stand) => new Element(stand) { Size = (0, 0) }.With(FootballUi.Podium(0, 0, 0.84f));

    /// <summary>Covers whoever isn't on show: a press on them, or on their price, does what the arrow above them does.</summary>
    private Element NeighbourTouchArea(int at) => new Element("beside")
    {
        Size = (360, 490), BlocksTouches = true, Components = [new TouchEvents { Clicked = _ => ArrowToward(at)?.Press() }],
    }.At(0, -160);

    /// <summary>
    /// During a slide, PageIndex is already the new page, so the direction is judged from there and
    /// not from what is in the middle. The selected page has no arrow and gives null.
    /// </summary>
    private Button? ArrowToward(int at) => at.CompareTo(Carousel.PageIndex) switch
    {
        > 0 => Carousel.HasNext ? next_btn : btn_next_person_worldCup,
        < 0 => Carousel.person_worldCup ? btn_back_person_worldCup : back_btn,
        _ => null,
    };

    private void OfferPlayer(Footballer player) => stadium.Open(new PurchaseWindow(stadium, "Panel_lock_kharid_bazikon", player.Name,
        UiParts.Icon(player.SpriteName, 270), $"شمارهٔ {player.Number} {team.Name} از این پس گلهایت را جشن میگیرد.", player.Price, () =>
        {
            // Add the card before celebrating, because the celebration checks ownership and
            // rebuilds the podiums.
            CardCollection.Add(player.CardId, 1);
            group_mgr.AddUnreportedPurchase(team.NewsName, $"bazikon{Array.IndexOf(team.Players, player) + 1}");
            CelebrateUnlockedPlayer();
        }));

    /// <summary>
    /// At position 1.5, podiums 1 and 2 are both 0.5 away: they stand at x 486 and 234, at y 656
    /// and scale 0.77. Podium 3 is 1.5 away, so its scale is 0.54 × 0.5 = 0.27.
    /// </summary>
    private void ScrollTo(float at)
    {
        scrollPosition = at;
        foreach (var (index, stand) in podiums.Children.Cast<Element>().Index())
        {
            var away = MathF.Abs(index - scrollPosition);
            var near = MathF.Min(away, 1);
            stand.Active = away < 1.95f;
            // The selected podium is uncovered so that its price button can be pressed; the others
            // stay covered.
            stand.Find("beside")!.Active = away >= 0.5f;
            stand.At(360 - (index - scrollPosition) * 252, float.Lerp(668, 644, near));
            // The first factor shrinks a podium up to a distance of 1, and the second shrinks it
            // to nothing between 1 and 2.
            stand.Scale = new Vector2(float.Lerp(1, 0.54f, near) * MathF.Min(1, 2 - away));
        }
    }

    private void UpdateNameAndArrows()
    {
        name.Text = Carousel.person_worldCup ? "جام جهانی" : Carousel.mainPlayerUI.Name;
        next_btn.Active = Carousel.HasNext;
        back_btn.Active = Carousel.HasPrevious;
        btn_next_person_worldCup.Active = Carousel.IsWorldCupNext;
        btn_back_person_worldCup.Active = Carousel.person_worldCup;
    }
}
