namespace Tarnvik.Common;

/// <summary>A window with its name on a ribbon, as all of the stadium's are, and the lessons'.</summary>
internal class Dialog : Window
{
    private Action? closed;

    public Dialog(string name, string title, float height) : base(name, Skin.Window)
    {
        Size = (MenuParts.Width, height);
        // Without an answer of its own the back key would reach what lies behind.
        Back = Element.Stay;
        Add(Panels.Ribbon(title));
    }

    /// <summary>Gives it the button in its corner, and lets the back key close it.</summary>
    public Dialog Closable(Action? then = null)
    {
        closed = then;
        Back = Dismiss;
        Add(MenuParts.CloseButton(Dismiss));
        return this;
    }

    public Dialog Tabbed(params TabbedField.Tab[] tabs) =>
        this.With(new TabbedField("tabs", tabs) { Anchor = Anchor.Stretch, Margin = new(32, 104, 32, 44) });

    /// <summary>For a button: closes the window and goes on.</summary>
    public Action Then(Action next) => () =>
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
    public static Dialog Telling(string name, string title, Element picture, string text, Action? then = null)
    {
        var dialog = new Dialog(name, title, 620) { closed = then };
        dialog.Back = dialog.Dismiss;
        return dialog.With(
            Parts.Rays(420).FromTop(0, 250), picture.FromTop(0, 250),
            Parts.Lines(text, Type.Heading, 560, 130).FromTop(0, 452),
            Onward("btn_ok", "باشه", dialog.Dismiss));
    }

    /// <summary>The one main action of a window.</summary>
    public static Button Onward(string name, string text, Action click)
    {
        var button = MenuParts.MainButton(name, text, click, MenuParts.Forward());
        button.Size = (400, 132);
        button.Label.Offset = (22, -6);
        return button;
    }

    /// <summary>Lets confetti fall for five seconds.</summary>
    public Dialog Festive()
    {
        Add(new Confetti("shadi_rangarang")).Destroy(5);
        Audio.Play("reward");
        return this;
    }
}
