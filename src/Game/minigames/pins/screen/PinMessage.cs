/*
 * Builds a hidden card once and refills it each time it is needed. Show sets the texts, the duck,
 * the rays and the action of the main button, and then makes the card visible. The second button
 * keeps the action given to the constructor, and hiding the card is left to the caller.
 */
using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>The card before the board: at the start, in a pause and at the end.</summary>
public sealed class PinMessage : Window
{
    private readonly Label title, body, reward;
    private readonly Button primary;
    private readonly Image duck = Picture("Duck", 0, 398, 150, 200, (Sprite?)null).HeldAt(0.5f, 1);
    private readonly Image rays = Parts.Rays(520);
    /// <summary>
    /// The button reads this field when it is pressed, so one button can serve each use of the
    /// card. Until the first Show it is null, and a press does nothing.
    /// </summary>
    private Action? onward;

    public PinMessage(string backText, Action back) : base("Pin Overlay", Skin.Window)
    {
        Position = new(0, -10);
        Size = (850, 720);
        Active = false;
        rays.Position = new(0, 480);
        this.With(
            rays,
            duck,
            Plaque(title = Label("Message Title", 0, 4, 520, 86, 52, Type.Title)),
            Panel("Message Field", 0, 98, 770, 310, Skin.Inner),
            body = Label("Message Body", 0, 138, 720, 200, 36, Type.Body),
            reward = Label("Reward", 0, -8, 720, 71, 36, Type.Body with { Color = Color.Hex("#B81C66") }),
            primary = Button("Primary", 0, -133, 688, 104, Skin.Green, "", () => onward?.Invoke()),
            Button("Secondary", 0, -248, 688, 88, Skin.Blue, backText, back));
    }

    /// <param name="pose">After a run the duck looks over the card: how it feels.</param>
    public void Show(string heading, string text, string rewardLine, string action, Action goOn, DuckPose? pose = null)
    {
        duck.Active = pose != null;
        // Without a pose the sprite is cleared as well, so no duck from an earlier result is left
        // on the card.
        duck.Sprite = pose is { } shown ? RescueUi.Duck(shown) : null;
        rays.Active = pose == DuckPose.Happy;
        title.Text = heading;
        body.Text = text;
        reward.Text = rewardLine;
        primary.Text = action;
        onward = goOn;
        Active = true;
    }
}
