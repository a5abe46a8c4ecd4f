namespace Tarnvik.Common;

/// <summary>A window with its name on a ribbon, as all of the stadium's are, and the lessons'.</summary>
internal class Dialog : Window
{
    private Action? closed;

    public Dialog(string name, string title, float height) : base(name, Skin.WindowPanel)
    {
        Size = (MenuParts.Width, height);
        // Without an answer of its own the back key would reach what lies behind.
        Back = Element.BlockBack;
        Add(Panels.Ribbon(title));
    }

    /// <summary>Gives it the button in its corner, and lets the back key close it.</summary>
    public Dialog WithCloseButton(Action? then = null)
    {
        closed = then;
        Back = Dismiss;
        Add(MenuParts.CloseButton(Dismiss));
        return this;
    }

    public Dialog WithTabs(params TabbedPanel.Tab[] tabs) =>
        this.With(new TabbedPanel("tabs", tabs) { Anchor = Anchor.Stretch, Margin = new(32, 104, 32, 44) });

    /// <summary>For a button: closes the window and goes on.</summary>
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

    /// <summary>A picture in the light, a few words, and one way on.</summary>
    public static Dialog CreateMessage(string name, string title, Element picture, string text, Action? then = null)
    {
        var dialog = new Dialog(name, title, 620) { closed = then };
        dialog.Back = dialog.Dismiss;
        return dialog.With(
            UiParts.Rays(420).FromTop(0, 250), picture.FromTop(0, 250),
            UiParts.WrappedLabel(text, TextStyles.Heading, 560, 130).FromTop(0, 452),
            ForwardButton("btn_ok", "باشه", dialog.Dismiss));
    }

    /// <summary>The one main action of a window.</summary>
    public static Button ForwardButton(string name, string text, Action click)
    {
        var button = MenuParts.MainButton(name, text, click, MenuParts.ForwardIcon());
        button.Size = (400, 132);
        button.Label.Offset = (22, -6);
        return button;
    }

    /// <summary>Lets confetti fall for five seconds.</summary>
    public Dialog WithConfetti()
    {
        Add(new Confetti("shadi_rangarang")).Destroy(5);
        Audio.Play("reward");
        return this;
    }
}
