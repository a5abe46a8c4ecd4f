namespace Tarnvik.Football;

/// <summary>What is called out over the pitch: a large word for a kick's end, a small plate for everything else.</summary>
internal sealed class PitchNotices : Element
{
    private static readonly TextStyle glad = Type.Amount with { Size = 104, Outline = 9, Drop = 6 };
    private static readonly TextStyle plain = Type.Title with { Size = 76, Color = Color.White, Outline = 7, Drop = 5 };

    private Element? word;

    public PitchNotices() : base("notices")
    {
        Size = (720, 1280);
        Touchable = false;
    }

    /// <summary>The last plate, while it is shown.</summary>
    public Element? Plate { get; private set; }

    public void Shout(string text, bool isGood, float seconds)
    {
        word?.Destroy();
        var label = word = Props.Line(text, isGood ? glad : plain, 520, "txt_shout").At(360, Plate.Exists() ? 300 : 330).Popping();
        Add(label);
        label.Rotation = 8;
        label.RotateTo(-3, 0.5f).With(Eases.OutElastic);
        label.Animate(0.2f, share => label.Alpha = 1 - share).After(seconds).Then(label.Destroy);
    }

    public void show_option_recive(MatchOption option) => Tell("panel_option_recive", option.Picture, $"حریف: {option.Name}!", 2);

    public void show_shadi_recive(MatchOption option) => Tell("panel_shadi_recive", option.Picture, $"شادی حریف: {option.Name}", 13);

    public void show_raand_finish_recive(string text) => Tell("panel_raand_finish_recive", "fb_ball", text, 2);

    public void Tell(string name, string picture, string text, float seconds)
    {
        Plate?.Destroy();
        Plate = Parts.Box(Skin.Tooltip, 400, 68, name).At(360, 398).Popping()
            .With(Props.Line(text, Type.Heading with { Size = 28 }, 300).FromTop(-28, 32), Parts.Icon(picture, 84).At(368, 28));
        Add(Plate);
        Plate.Destroy(seconds);
        Audio.Play("notice");
    }
}
