/*
 * Shows at most one large and one small message over the pitch; a new message destroys the
 * previous one of its kind. ShowLargeMessage and ShowSmallMessage do the work and time the removal
 * themselves, and the show_ methods only choose the name, icon, text and duration. The large
 * message sits higher while a small one exists.
 */
namespace Tarnvik.Football;

/// <summary>Shows short messages over the football pitch, for example the result of a kick or the card that the opponent has played.</summary>
internal sealed class FootballPitchMessages : Element
{
    private static readonly TextStyle goodNewsTextStyle = TextStyles.LargeAmount with { FontSize = 104, OutlineWidth = 9, ShadowDistance = 6 };
    private static readonly TextStyle neutralNewsTextStyle = TextStyles.Title with { FontSize = 76, Color = Color.White, OutlineWidth = 7, ShadowDistance = 5 };

    private Element? largeMessageLabel;

    public FootballPitchMessages() : base("notices")
    {
        Size = (720, 1280);
        IsTouchable = false;
    }

    /// <summary>The latest small message. It is removed after a few seconds.</summary>
    public Element? CurrentSmallMessage { get; private set; }

    public void ShowLargeMessage(string text, bool isGoodNews, float seconds)
    {
        largeMessageLabel?.Destroy();
        // The local variable matters: the delayed fade must end and destroy this label, not a
        // newer one that the field holds by then. With 2 seconds, the label is gone after 2.2.
        var label = largeMessageLabel = FootballUi.CreateTextLine(text, isGoodNews ? goodNewsTextStyle : neutralNewsTextStyle, 520, "txt_shout")
            .At(360, CurrentSmallMessage.Exists() ? 300 : 330).PopIn();
        Add(label);
        label.Rotation = 8;
        label.RotateTo(-3, 0.5f).WithEase(Easings.OutElastic);
        label.Animate(0.2f, progress => label.Alpha = 1 - progress).WithDelay(seconds).OnCompleted(label.Destroy);
    }

    public void show_option_recive(FootballCard option) => ShowSmallMessage("panel_option_recive", option.SpriteName, $"حریف: {option.Name}!", 2);

    public void show_shadi_recive(FootballCard option) => ShowSmallMessage("panel_shadi_recive", option.SpriteName, $"شادی حریف: {option.Name}", 13);

    public void show_raand_finish_recive(string text) => ShowSmallMessage("panel_raand_finish_recive", "fb_ball", text, 2);

    public void ShowSmallMessage(string name, string spriteName, string text, float seconds)
    {
        // The property is not cleared when the timer removes the panel, so readers should test it
        // with Exists, as ShowLargeMessage does.
        CurrentSmallMessage?.Destroy();
        CurrentSmallMessage = UiFactory.CreatePanelImage(Skin.Tooltip, 400, 68, name).At(360, 398).PopIn()
            .WithChildren(FootballUi.CreateTextLine(text, TextStyles.Heading with { FontSize = 28 }, 300).WithOffsetFromTopCentre(-28, 32),
                UiFactory.CreateIcon(spriteName, 84).At(368, 28));
        Add(CurrentSmallMessage);
        CurrentSmallMessage.Destroy(seconds);
        Audio.Play("notice");
    }
}
