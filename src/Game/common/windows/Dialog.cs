namespace Tarnvik.Common;

/// <summary>A window with its title on a ribbon, used by the football stadium and by lessons.</summary>
internal class Dialog : Window
{
    private Action? closed;

    public Dialog(string name, string title, float height) : base(name, Skin.WindowPanel)
    {
        Size = (MenuParts.Width, height);
        // Without this, the back key would go to whatever is behind the window.
        Back = Element.BlockBack;
        Add(Panels.Ribbon(title));
    }

    /// <summary>Adds a close button in the corner, and lets the back key close the window.</summary>
    public Dialog WithCloseButton(Action? then = null)
    {
        closed = then;
        Back = Dismiss;
        Add(MenuParts.CloseButton(Dismiss));
        return this;
    }

    public Dialog WithTabs(params TabbedPanel.Tab[] tabs) =>
        this.With(new TabbedPanel("tabs", tabs) { Anchor = Anchor.Stretch, Margin = new(32, 104, 32, 44) });

    /// <summary>Returns a click handler that closes the window and then runs the next action.</summary>
    public Action CloseThen(Action next) => () =>
    {
        Close();
        next();
    };

    public void Dismiss()
    {
        if (!Interactable) return;
        Close();
        closed?.Invoke();
    }

    /// <summary>Creates a window with a picture in front of light rays, a short text and an OK button.</summary>
    public static Dialog CreateMessage(string name, string title, Element picture, string text, Action? then = null)
    {
        var dialog = new Dialog(name, title, 620) { closed = then };
        dialog.Back = dialog.Dismiss;
        return dialog.With(
            UiParts.Rays(420).FromTop(0, 250), picture.FromTop(0, 250),
            UiParts.WrappedLabel(text, TextStyles.Heading, 560, 130).FromTop(0, 452),
            ForwardButton("btn_ok", "باشه", dialog.Dismiss));
    }

    /// <summary>The button for a window's main action, with a forward arrow.</summary>
    public static Button ForwardButton(string name, string text, Action click)
    {
        var button = MenuParts.MainButton(name, text, click, MenuParts.ForwardIcon());
        button.Size = (400, 132);
        button.Label.Offset = (22, -6);
        return button;
    }

    public Dialog WithConfetti()
    {
        Add(new Confetti("shadi_rangarang")).Destroy(5);
        Audio.Play("reward");
        return this;
    }
}
