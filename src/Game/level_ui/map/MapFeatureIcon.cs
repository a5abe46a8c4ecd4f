namespace Tarnvik.LevelUi;

/// <summary>An icon at the edge of the map that opens a feature, such as a minigame.</summary>
public sealed class MapFeatureIcon : Element
{
    /// <param name="image">Should be about 92 units wide and high.</param>
    public MapFeatureIcon(string name, Element image, string caption, Action onClick) : base(name + "_icon")
    {
        Size = (136, 146);
        Caption = new Label("caption", caption, TextStyles.Heading with { FontSize = 22, OutlineWidth = 3 })
        {
            Size = (122, 34), Offset = (0, -2), MinFontSize = 15,
        };
        NotificationBadge = new Image("mark", "badge_red")
        {
            Anchor = Anchor.TopLeft, Offset = (-4, -2), Size = (38, 41), Active = false, Children = [new Label("sign", "!", TextStyles.CounterNumber)],
        };
        var plate = new Image("plate", "tooltip")
        {
            Anchor = Anchor.Bottom, Offset = (0, 22), Size = (136, 40), BlocksTouches = true, Children = [Caption],
        };
        Add(new Button(name, "booster_button")
        {
            Anchor = Anchor.Top, Size = (120, 124), OnClicked = { onClick }, Children = [image, plate, NotificationBadge, CompletedMark],
        });
    }

    /// <summary>Shows the name of the feature or its current state, such as the remaining time.</summary>
    public Label Caption { get; }

    /// <summary>Set this active while the feature has something for the player to do, such as a reward to collect.</summary>
    public Image NotificationBadge { get; }

    /// <summary>Set this active when the player has nothing left to win in this feature.</summary>
    public Image CompletedMark { get; } = new("done", "check") { Anchor = Anchor.TopLeft, Offset = (-6, -4), Size = (46, 46), Active = false };
}
