namespace Tarnvik.Football;

/// <summary>Lets the player choose a football league, and shows its entry fee and prizes.</summary>
internal sealed class LeagueChoicePanel : Image
{
    private const float ThumbnailSpacing = 122;

    private readonly Slider myScrol = new Slider("myScrol", Skin.Slider) { Size = (500, 48) }.WithOffsetFromTopCentre(0, 212);
    private readonly Element[] leagueThumbnails;
    private readonly Image selectedLeagueGlow = UiFactory.CreateLightRays(200, 0.3f);
    private readonly Image disabledOverlay = new(
        "cover", Skin.WindowPanel.SpriteName)
    { Size = (664, 330), Color = Palette.DarkBackdrop.WithAlpha(0.6f), Active = false };
    private readonly Row feeAndPrizesRow = new Row("terms") { IsRightToLeft = true, ChildSpacing = 6 }.WithOffsetFromTopCentre(0, 256);

    /// <summary>The league that the player has tapped. Null when the slider has reached it.</summary>
    private FootballLeague? tappedLeague;

    /// <param name="previousChoice">The league that the player selected before. It stays selected if it is lower than the recommended one, so that the player
    /// doesn't pay a higher entry fee by mistake.</param>
    public LeagueChoicePanel(FootballLeague? previousChoice) : base("Scrol_lig", Skin.WindowPanel.SpriteName)
    {
        Size = (664, 330);
        leagueThumbnails = [.. FootballLeague.All.Select(CreateLeagueThumbnail)];
        var leagueStrip = new Element("leagues") { Size = (616, 176), ClipsContent = true, BlocksTouches = true }.WithOffsetFromTopCentre(0, 104);
        leagueStrip.Add(new TouchEvents
        {
            OnDragged = touch => myScrol.Value -= touch.FrameMovement.X / Canvas!.PixelsPerUnit
                / ThumbnailSpacing * slider_menu_lig.SliderValuePerLeague
        });
        this.WithChildren(leagueStrip.WithChildren(selectedLeagueGlow).WithChildren(leagueThumbnails), myScrol, feeAndPrizesRow, disabledOverlay);
        Add(new slider_menu_lig(myScrol, leagueThumbnails));
        var recommendedLeague = FootballLeague.RecommendedForPlayer;
        SelectedLeague = previousChoice?.Number < recommendedLeague.Number ? previousChoice : recommendedLeague;
        myScrol.Value = GetSliderValue(SelectedLeague);
        myScrol.OnChanged.Add(_ => OnSliderMoved());
        OnSliderMoved();
        set_lig_coins_cups_vorood();
    }

    public FootballLeague SelectedLeague { get; private set; }

    public Signal Changed { get; } = new();

    /// <summary>True while the lobby shows the player's trophies instead of a character. The panel is then dark and ignores taps.</summary>
    public bool IsDisabled
    {
        set => (disabledOverlay.Active, IsTouchable) = (value, !value);
    }

    private static float GetSliderValue(FootballLeague league) => (league.Number - 1) * slider_menu_lig.SliderValuePerLeague;

    private Element CreateLeagueThumbnail(FootballLeague league)
    {
        var button = new Button($"btn_lig{league.Number}", league.SpriteName) { Size = (136, 136), OnClicked = { () => ScrollToLeague(league) } };
        button.WithCaption(league.IsOpen ? league.Name : $"سطح {league.UnlockLevel}");
        return league.IsOpen ? button : button.WithChildren(UiFactory.CreateIcon("lock", 56).WithOffsetFromTopCentre(0, 100));
    }

    private void ScrollToLeague(FootballLeague league)
    {
        var from = myScrol.Value;
        myScrol.CancelTweens();
        // Select the league at once. Otherwise, a player who quickly starts a match would pay for a league that the slider is just passing.
        tappedLeague = league;
        OnSliderMoved();
        myScrol.Animate(0.25f, progress => myScrol.Value = float.Lerp(from, GetSliderValue(league), progress)).WithEase(Easings.OutQuad)
            .OnCompleted(() => tappedLeague = null);
    }

    private void OnSliderMoved()
    {
        var selectedPosition = myScrol.Value / slider_menu_lig.SliderValuePerLeague;
        // Only five of the six leagues fit into the row. Limit the scroll position to avoid a gap at the ends of the row.
        var middlePosition = Math.Clamp(selectedPosition, 2, leagueThumbnails.Length - 3);
        for (var i = 0; i < leagueThumbnails.Length; i++) leagueThumbnails[i].WithOffsetFromTopCentre((middlePosition - i) * ThumbnailSpacing, 72);
        selectedLeagueGlow.WithOffsetFromTopCentre((middlePosition - selectedPosition) * ThumbnailSpacing, 76);
        var league = tappedLeague ?? FootballLeague.All[slider_menu_lig.FindLeagueIndex(myScrol.Value)];
        if (league == SelectedLeague) return;
        SelectedLeague = league;
        Audio.Play("tab");
        set_lig_coins_cups_vorood();
        Changed.Raise();
    }

    public void set_lig_coins_cups_vorood()
    {
        feeAndPrizesRow.ClearChildren()
            .Add(new Label("txt_vorood_num_lig",
                SelectedLeague.EntryFeeAfterDiscount == 0
                    ? "ورودی: رایگان"
                    : $"ورودی: {NumberAndTimeFormat.FormatThousands(SelectedLeague.EntryFeeAfterDiscount)}", FootballUi.SmallTextStyle));
        if (SelectedLeague.EntryFeeAfterDiscount > 0) feeAndPrizesRow.Add(UiFactory.CreateIcon("gem", 34));
        feeAndPrizesRow.WithChildren(
            new Element { Size = (28, 1) },
            new Label("txt_jayeze_coin_lig", $"جایزه: {NumberAndTimeFormat.FormatThousands(SelectedLeague.GemPrize)}", FootballUi.SmallTextStyle),
            UiFactory.CreateIcon("gem", 34),
            new Label("txt_jayeze_cup_lig", $"و {SelectedLeague.CupPrize}", FootballUi.SmallTextStyle), UiFactory.CreateIcon("cup", 36));
    }
}
