/*
 * Draws a FootballerCarousel as a row of podiums and turns taps into page changes. The arrow
 * buttons, and the touch areas over the neighbours that click those arrows, go through
 * AnimatePageTurn, which changes the page at once and then slides scrollPosition after it.
 * ScrollToPage works out the place and size of the podiums from scrollPosition, while
 * UpdateNameAndArrows sets the label and buttons from the carousel. A purchase adds the card and
 * then calls CelebrateUnlockedFootballer, which rebuilds the row through Refresh.
 */
using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Shows the characters of the player's team in a row. The selected one is in the middle, and its neighbours are smaller.</summary>
internal sealed class FootballerCarouselView : Element
{
    private const float SlideSeconds = 0.4f;

    private readonly StadiumScene stadium;
    private readonly FootballTeam team = FootballCareer.Team;
    private readonly Element podiumRow = FootballUi.CreateLayoutArea("stands");
    private readonly Label name = FootballUi.CreateTextLine("", TextStyles.TitleOnPink with { FontSize = 40 }, 190, "txt_bazikon");
    private readonly Button next_btn, back_btn, btn_next_person_worldCup, btn_back_person_worldCup;
    /// <summary>
    /// The page in the middle of the row, with a fraction during a slide: 1.5 is halfway between
    /// pages 1 and 2.
    /// </summary>
    private float scrollPosition;
    private Tween? slideTween;

    public FootballerCarouselView(StadiumScene stadium) : base("carousel")
    {
        this.stadium = stadium;
        Size = (720, 1280);
        // Create the carousel before the arrow buttons, because they take delegates to its
        // methods. The saved character must be in team.Players: otherwise the index is -1 and
        // reading mainPlayerUI throws.
        Carousel = new FootballerCarousel(team, FootballCareer.entekhabMainPlayer);
        scrollPosition = Carousel.PageIndex;
        next_btn = CreateArrowButton("next_btn", "arrow_left", 52, Carousel.onClick_next_bazikon);
        back_btn = CreateArrowButton("back_btn", "arrow_right", 668, Carousel.onClick_back_bazikon);
        btn_next_person_worldCup = CreateArrowButton("btn_next_person_worldCup", "trophy_gold", 52, Carousel.btn_next_person_worldCup_click);
        btn_back_person_worldCup = CreateArrowButton("btn_back_person_worldCup", "arrow_right", 668, Carousel.btn_back_person_worldCup_click);
        this.WithChildren(UiFactory.CreateLightRays(640, 0.45f).At(360, 500), podiumRow, CreateBouncingBallButton().At(252, 650),
            FootballUi.CreateRibbon(name, 270, 76).At(360, 756),
            next_btn, back_btn, btn_next_person_worldCup, btn_back_person_worldCup);
        // Call this last, because it sets the state of the four arrow buttons.
        Refresh();
    }

    public FootballerCarousel Carousel { get; }

    /// <summary>Raised when the player switches to another character or to the trophy page. Also raised by <see cref="Refresh"/>.</summary>
    public Signal Changed { get; } = new();

    /// <summary>
    /// The page changes before anything moves. An owned character is saved as the main one, while a
    /// locked character or the trophy page leaves the earlier choice in place.
    /// </summary>
    public void AnimatePageTurn(Action turnPage)
    {
        turnPage();
        if (Carousel.CanPlay) FootballCareer.entekhabMainPlayer = Carousel.mainPlayerUI;
        Audio.Play("swish_1");
        // Starting from the current position, not from the old page, stops the row from jumping
        // when a second tap interrupts a slide.
        var from = scrollPosition;
        slideTween?.Cancel();
        slideTween = this.Animate(SlideSeconds, progress => ScrollToPage(float.Lerp(from, Carousel.PageIndex, progress))).WithEase(Easings.OutCubic)
            .OnCompleted(UpdateNameAndArrows);
        Changed.Raise();
    }

    public void CelebrateUnlockedFootballer()
    {
        // The card must already be added, because CanPlay depends on ownership. Saving the
        // character before Refresh lets listeners of Changed read the new choice.
        if (Carousel.CanPlay) FootballCareer.entekhabMainPlayer = Carousel.mainPlayerUI;
        Refresh();
        Add(new Sparkle("MagicAura_B_Runic_BazikonUnlocK_eFECT", 18).At(360, 520));
        // Play this sound a moment later, because buying a character also plays the sound of coins.
        Audio.Play("reward", delaySeconds: 0.35f);
    }

    public void Refresh()
    {
        // The index of a podium in the row is its page number, so the trophy podium must come
        // after the characters.
        podiumRow.ClearChildren().WithChildren(team.Players.Select(CreateFootballerPodium)).WithChildren(CreateTrophyPodium());
        // The touch area goes in last so that it lies over the price button. It must exist before
        // ScrollToPage runs, which looks for it in each podium.
        foreach (var (pageIndex, podium) in podiumRow.Children.Index()) podium.Add(CreateNeighbourTouchArea(pageIndex));
        ScrollToPage(scrollPosition);
        UpdateNameAndArrows();
        Changed.Raise();
    }

    private Button CreateArrowButton(string buttonName, string icon, float x, Action turnPage) =>
        UiFactory.CreateIconButton(buttonName, Skin.RoundOrangeButton, icon, 78, () => AnimatePageTurn(turnPage)).At(x, 400);

    private static Button CreateBouncingBallButton()
    {
        var ball = new Button("lobby_ball", "fb_ball") { Size = (66, 66) };
        ball.OnClicked.Add(() =>
        {
            // Stop the previous bounce first, or it would keep pulling the ball while the new one
            // starts. The fixed target of zero keeps repeated taps from moving the ball away for
            // good.
            ball.CancelTweens();
            ui_motion.xy_motion_call(ball);
            ball.MoveTo(Vector2.Zero, 0.7f).WithEase(Easings.OutElastic);
            Audio.Play("kick", SoundLevel.Soft);
        });
        return ball;
    }

    private Element CreateFootballerPodium(Footballer player)
    {
        var podium = CreateEmptyPodium($"bazikon_{player.ShirtNumber}").WithChildren(FootballUi.CreateCharacterImage(player.SpriteName, 0, 0, 1.22f));
        if (player.IsOwned) return podium;
        var buyButton = FootballUi.CreatePriceButton(
            $"btn_kharid_bazikon{player.OrderInTeam}", Skin.VioletButton, player.Price, "coin", () => OpenPurchaseWindow(player), 230);
        buyButton.Size = (230, 72);
        ((Element)buyButton.Children[^1]).Offset = (60, 32);
        return podium.WithChildren(UiFactory.CreateIcon("lock", 110).At(0, -96), buyButton.At(0, 8));
    }

    private static Element CreateTrophyPodium() => CreateEmptyPodium("person_worldCup").WithChildren(
        UiFactory.CreateIcon("trophy_gold", 330).At(0, -150),
        FootballUi.CreateTextLine($"{FootballCareer.MyCup} جام", TextStyles.LargeAmount, 260).At(0, -346));

    private static Element CreateEmptyPodium(string podiumName) => new Element(podiumName) { Size = (0, 0) }.WithChildren(FootballUi.CreatePodium(0, 0, 0.84f));

    /// <summary>
    /// Creates an invisible area over a character beside the selected one. A tap then selects the character instead of pressing its price button.
    /// </summary>
    private Element CreateNeighbourTouchArea(int pageIndex) => new Element("beside")
    {
        Size = (360, 490), BlocksTouches = true, Components = [new TouchEvents { OnClicked = _ => FindArrowToward(pageIndex)?.ClickIfUsable() }],
    }.At(0, -160);

    /// <summary>
    /// With three characters and the last one selected, PageIndex is 2. The trophy podium is page 3
    /// and HasNext is false, so a tap on it clicks the trophy arrow.
    /// </summary>
    private Button? FindArrowToward(int pageIndex) => pageIndex.CompareTo(Carousel.PageIndex) switch
    {
        > 0 => Carousel.HasNext ? next_btn : btn_next_person_worldCup,
        < 0 => Carousel.person_worldCup ? btn_back_person_worldCup : back_btn,
        _ => null,
    };

    private void OpenPurchaseWindow(Footballer player) => stadium.Open(new PurchaseWindow(stadium, "Panel_lock_kharid_bazikon", player.Name,
        UiFactory.CreateIcon(player.SpriteName, 270), $"شمارهٔ {player.ShirtNumber} {team.Name} از این پس گلهایت را جشن میگیرد.", player.Price, () =>
        {
            CardCollection.Add(player.CardId, 1);
            // The reported position counts from 1, so the first character of the team is
            // "bazikon1".
            group_mgr.AddUnreportedPurchase(team.IdOnServer, $"bazikon{Array.IndexOf(team.Players, player) + 1}");
            CelebrateUnlockedFootballer();
        }));

    /// <summary>
    /// Higher pages lie further left. With page 1 in the middle, page 0 is at x 612 and page 2 at x
    /// 108, both at scale 0.54.
    /// </summary>
    private void ScrollToPage(float pageIndex)
    {
        scrollPosition = pageIndex;
        foreach (var (index, podium) in podiumRow.Children.Cast<Element>().Index())
        {
            var distance = MathF.Abs(index - scrollPosition);
            var sideFactor = MathF.Min(distance, 1);
            // The scale reaches zero at a distance of 2 and would be negative beyond it, so the
            // podium is hidden just before that.
            podium.Active = distance < 1.95f;
            podium.Find("beside")!.Active = distance >= 0.5f;
            podium.At(360 - (index - scrollPosition) * 252, float.Lerp(668, 644, sideFactor));
            podium.Scale = new Vector2(float.Lerp(1, 0.54f, sideFactor) * MathF.Min(1, 2 - distance));
        }
    }

    /// <summary>
    /// Each side has two buttons in the same place, and the carousel's conditions allow one of them
    /// at most. On the trophy page, only the button back to the characters is active.
    /// </summary>
    private void UpdateNameAndArrows()
    {
        name.Text = Carousel.person_worldCup ? "جام جهانی" : Carousel.mainPlayerUI.Name;
        next_btn.Active = Carousel.HasNext;
        back_btn.Active = Carousel.HasPrevious;
        btn_next_person_worldCup.Active = Carousel.IsTrophyPageNext;
        btn_back_person_worldCup.Active = Carousel.person_worldCup;
    }
}
