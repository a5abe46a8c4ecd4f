namespace Tarnvik.Football;

/// <summary>The six leagues side by side, and what a match in the one in view costs and brings.</summary>
internal sealed class LeaguePanel : Image
{
    private const float Step = 122;

    private readonly Slider myScrol = new Slider("myScrol", Skin.Slider) { Size = (500, 48) }.FromTop(0, 212);
    private readonly Element[] thumbnails;
    private readonly Image glow = Parts.Rays(200, 0.3f);
    private readonly Image cover = new("cover", Skin.Window.Picture) { Size = (664, 330), Color = Palette.Night.WithAlpha(0.6f), Active = false };
    private readonly Row terms = new Row("terms") { FromRight = true, Gap = 6 }.FromTop(0, 256);

    public LeaguePanel() : base("Scrol_lig", Skin.Window.Picture)
    {
        Size = (664, 330);
        thumbnails = [.. FootballLeague.All.Select(Thumbnail)];
        var strip = new Element("leagues") { Size = (616, 176), Clips = true, IsTarget = true }.FromTop(0, 104);
        strip.Add(new TouchEvents { Dragged = touch => myScrol.Value -= touch.Moved.X / Canvas!.Factor / Step * slider_menu_lig.Between });
        this.With(strip.With(glow).With(thumbnails), myScrol, terms, cover);
        Add(new slider_menu_lig(myScrol, thumbnails));
        InView = FootballLeague.Fitting;
        myScrol.Value = Rest(InView);
        myScrol.Changed.Add(_ => Follow());
        Follow();
        set_lig_coins_cups_vorood();
    }

    public FootballLeague InView { get; private set; }

    public Signal Changed { get; } = new();

    /// <summary>Nothing can be played for now.</summary>
    public bool IsCovered
    {
        set => (cover.Active, Touchable) = (value, !value);
    }

    private static float Rest(FootballLeague league) => (league.Number - 1) * slider_menu_lig.Between;

    private Element Thumbnail(FootballLeague league)
    {
        var button = new Button($"btn_lig{league.Number}", league.Picture) { Size = (136, 136), Click = { () => GlideTo(league) } };
        button.Titled(league.IsOpen ? league.Name : $"سطح {league.Level}");
        return league.IsOpen ? button : button.With(Parts.Icon("lock", 56).FromTop(0, 100));
    }

    private void GlideTo(FootballLeague league)
    {
        var from = myScrol.Value;
        myScrol.StopMotion();
        myScrol.Animate(0.25f, share => myScrol.Value = float.Lerp(from, Rest(league), share)).With(Eases.OutQuad);
    }

    private void Follow()
    {
        var at = myScrol.Value / slider_menu_lig.Between;
        // Five of the six are in sight, and the strip never moves so far that a place stays empty.
        var middle = Math.Clamp(at, 2, thumbnails.Length - 3);
        for (var i = 0; i < thumbnails.Length; i++) thumbnails[i].FromTop((middle - i) * Step, 72);
        glow.FromTop((middle - at) * Step, 76);
        var league = FootballLeague.All[slider_menu_lig.Band(myScrol.Value)];
        if (league == InView) return;
        InView = league;
        Audio.Play("tab");
        set_lig_coins_cups_vorood();
        Changed.Raise();
    }

    public void set_lig_coins_cups_vorood()
    {
        terms.Emptied().Add(new Label("txt_vorood_num_lig", InView.Due == 0 ? "ورودی: رایگان" : $"ورودی: {Figures.Grouped(InView.Due)}", Props.Small));
        if (InView.Due > 0) terms.Add(Parts.Icon("gem", 34));
        terms.With(
            new Element { Size = (28, 1) },
            new Label("txt_jayeze_coin_lig", $"جایزه: {Figures.Grouped(InView.Gems)}", Props.Small), Parts.Icon("gem", 34),
            new Label("txt_jayeze_cup_lig", $"و {InView.Cups}", Props.Small), Parts.Icon("cup", 36));
    }
}
