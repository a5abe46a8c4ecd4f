/*
 * Keeps a slider, a strip of league thumbnails and a row of fees and prizes in step. The slider
 * value is the shared state: drags on the strip and taps on thumbnails only change that value.
 * OnSliderMoved then places the thumbnails and the glow, and derives SelectedLeague from the
 * value. Changed is raised only when the league differs from the one before.
 */
namespace Tarnvik.Football;

/// <summary>The six leagues side by side, and what a match in the one in view costs and brings.</summary>
internal sealed class LeaguePanel : Image
{
    private const float ThumbnailSpacing = 122;

    private readonly Slider myScrol = new Slider("myScrol", Skin.Slider) { Size = (500, 48) }.FromTop(0, 212);
    private readonly Element[] thumbnails;
    private readonly Image glow = UiParts.Rays(200, 0.3f);
    private readonly Image disabledOverlay = new("cover", Skin.WindowPanel.SpriteName) { Size = (664, 330), Color = Palette.Night.WithAlpha(0.6f), Active = false };
    private readonly Row feeAndPrizes = new Row("terms") { FromRight = true, Gap = 6 }.FromTop(0, 256);

    public LeaguePanel() : base("Scrol_lig", Skin.WindowPanel.SpriteName)
    {
        Size = (664, 330);
        thumbnails = [.. FootballLeague.All.Select(Thumbnail)];
        var strip = new Element("leagues") { Size = (616, 176), Clips = true, BlocksTouches = true }.FromTop(0, 104);
        // Converts pixels to layout units, then to thumbnails, then to slider value, so a drag
        // over one ThumbnailSpacing changes the slider by one league.
        strip.Add(new TouchEvents { Dragged = touch => myScrol.Value -= touch.Delta.X / Canvas!.PixelsPerUnit / ThumbnailSpacing * slider_menu_lig.ValuePerLeague });
        this.With(strip.With(glow).With(thumbnails), myScrol, feeAndPrizes, disabledOverlay);
        Add(new slider_menu_lig(myScrol, thumbnails));
        // Set the league before the first OnSliderMoved. That call then finds the same league and
        // returns before the sound and the signal, which is why the fee row is filled separately
        // below.
        SelectedLeague = FootballLeague.Recommended;
        myScrol.Value = SliderValueOf(SelectedLeague);
        myScrol.Changed.Add(_ => OnSliderMoved());
        OnSliderMoved();
        set_lig_coins_cups_vorood();
    }

    public FootballLeague SelectedLeague { get; private set; }

    public Signal Changed { get; } = new();

    /// <summary>Nothing can be played for now.</summary>
    public bool IsDisabled
    {
        set => (disabledOverlay.Active, Touchable) = (value, !value);
    }

    /// <summary>
    /// League numbers start at 1, so the first league is at slider value 0.
    /// </summary>
    private static float SliderValueOf(FootballLeague league) => (league.Number - 1) * slider_menu_lig.ValuePerLeague;

    private Element Thumbnail(FootballLeague league)
    {
        var button = new Button($"btn_lig{league.Number}", league.SpriteName) { Size = (136, 136), Clicked = { () => ScrollTo(league) } };
        button.WithCaption(league.IsOpen ? league.Name : $"سطح {league.UnlockLevel}");
        return league.IsOpen ? button : button.With(UiParts.Icon("lock", 56).FromTop(0, 100));
    }

    /// <summary>
    /// Moves only the slider; the selection follows in OnSliderMoved as the value passes from
    /// league to league.
    /// </summary>
    private void ScrollTo(FootballLeague league)
    {
        var from = myScrol.Value;
        myScrol.StopMotion();
        myScrol.Animate(0.25f, share => myScrol.Value = float.Lerp(from, SliderValueOf(league), share)).WithEase(Eases.OutQuad);
    }

    private void OnSliderMoved()
    {
        var at = myScrol.Value / slider_menu_lig.ValuePerLeague;
        // Five of the six are in sight, and the strip never moves so far that a place stays empty.
        var middle = Math.Clamp(at, 2, thumbnails.Length - 3);
        for (var i = 0; i < thumbnails.Length; i++) thumbnails[i].FromTop((middle - i) * ThumbnailSpacing, 72);
        // The glow marks the unclamped position. At 4.4 the middle stays at 3, so the glow is 1.4
        // spacings from the centre, between thumbnails 4 and 5.
        glow.FromTop((middle - at) * ThumbnailSpacing, 76);
        var league = FootballLeague.All[slider_menu_lig.LeagueIndexAt(myScrol.Value)];
        if (league == SelectedLeague) return;
        SelectedLeague = league;
        Audio.Play("tab");
        set_lig_coins_cups_vorood();
        Changed.Raise();
    }

    /// <summary>
    /// Rebuilds the row from SelectedLeague. The slider calls this only when the league changes, so
    /// a new fee for the same league needs its own call. A fee of 0 shows the word for free and no
    /// gem.
    /// </summary>
    public void set_lig_coins_cups_vorood()
    {
        feeAndPrizes.ClearChildren().Add(new Label("txt_vorood_num_lig", SelectedLeague.CurrentEntryFee == 0 ? "ورودی: رایگان" : $"ورودی: {NumberFormat.Grouped(SelectedLeague.CurrentEntryFee)}", FootballUi.Small));
        if (SelectedLeague.CurrentEntryFee > 0) feeAndPrizes.Add(UiParts.Icon("gem", 34));
        feeAndPrizes.With(
            new Element { Size = (28, 1) },
            new Label("txt_jayeze_coin_lig", $"جایزه: {NumberFormat.Grouped(SelectedLeague.GemPrize)}", FootballUi.Small), UiParts.Icon("gem", 34),
            new Label("txt_jayeze_cup_lig", $"و {SelectedLeague.CupPrize}", FootballUi.Small), UiParts.Icon("cup", 36));
    }
}
