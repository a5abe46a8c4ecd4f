/*
 * Shows two independent kinds of text over the pitch, each with room for one at a time: a new one
 * destroys its predecessor instead of queuing. ShowNotice builds the plates, and the methods for
 * cards and rounds only supply its name, picture, wording and duration. Both kinds remove
 * themselves when their time is up.
 */
namespace Tarnvik.Football;

/// <summary>What is called out over the pitch: a large word for a kick's end, a small plate for everything else.</summary>
internal sealed class PitchNotices : Element
{
    private static readonly TextStyle goodNewsStyle = TextStyles.Amount with { Size = 104, Outline = 9, ShadowDistance = 6 };
    private static readonly TextStyle neutralStyle = TextStyles.Title with { Size = 76, Color = Color.White, Outline = 7, ShadowDistance = 5 };

    private Element? largeText;

    public PitchNotices() : base("notices")
    {
        Size = (720, 1280);
        Touchable = false;
    }

    /// <summary>The last plate, while it is shown.</summary>
    public Element? CurrentNotice { get; private set; }

    public void ShowLargeText(string text, bool isGood, float seconds)
    {
        largeText?.Destroy();
        // Moves up from 330 to 300 while a plate is shown, to keep clear of it at 398.
        // CurrentNotice isn't set to null when its plate expires, hence the test with Exists.
        var label = largeText = FootballUi.TextLine(text, isGood ? goodNewsStyle : neutralStyle, 520, "txt_shout").At(360, CurrentNotice.Exists() ? 300 : 330).PopIn();
        Add(label);
        label.Rotation = 8;
        label.RotateTo(-3, 0.5f).WithEase(Eases.OutElastic);
        // The fade begins only after the given seconds, so a text shown for 1.1 seconds is gone
        // after about 1.3.
        label.Animate(0.2f, share => label.Alpha = 1 - share).WithDelay(seconds).Then(label.Destroy);
    }

    public void show_option_recive(OptionCard option) => ShowNotice("panel_option_recive", option.SpriteName, $"حریف: {option.Name}!", 2);

    public void show_shadi_recive(OptionCard option) => ShowNotice("panel_shadi_recive", option.SpriteName, $"شادی حریف: {option.Name}", 13);

    public void show_raand_finish_recive(string text) => ShowNotice("panel_raand_finish_recive", "fb_ball", text, 2);

    public void ShowNotice(string name, string picture, string text, float seconds)
    {
        CurrentNotice?.Destroy();
        CurrentNotice = UiParts.Box(Skin.Tooltip, 400, 68, name).At(360, 398).PopIn()
            .With(FootballUi.TextLine(text, TextStyles.Heading with { Size = 28 }, 300).FromTop(-28, 32), UiParts.Icon(picture, 84).At(368, 28));
        Add(CurrentNotice);
        CurrentNotice.Destroy(seconds);
        Audio.Play("notice");
    }
}
