/*
 * Builds on Window by adding a title ribbon and one guarded way to close. A new dialog can't be
 * dismissed by the player until AddCloseButton, or CreateMessageDialog with its OK button, routes
 * a button and the back key to CloseIfInteractable. That method then runs the stored callback.
 */
namespace Tarnvik.Common;

/// <summary>A window with its title on a ribbon instead of a plaque.</summary>
internal class Dialog : Window
{
    private Action? onClosed;

    public Dialog(string name, string title, float height) : base(name, Skin.WindowPanel)
    {
        Size = (WindowParts.DefaultWindowWidth, height);
        // Ignore the back key until a close button is added. Otherwise, the key would close the window, even if the player must first choose something.
        BackKeyAction = Element.IgnoreBackKey;
        Add(WindowBuilder.CreateTitleRibbon(title));
    }

    public Dialog AddCloseButton(Action? afterClose = null)
    {
        // Replaces an earlier callback, even with null.
        onClosed = afterClose;
        BackKeyAction = CloseIfInteractable;
        Add(WindowParts.CreateCloseButton(CloseIfInteractable));
        return this;
    }

    /// <summary>
    /// The ribbon is 116 high and centred at 34, so it ends at 92. The top margin of 104 keeps the
    /// tabs below it.
    /// </summary>
    public Dialog AddTabs(params TabbedPanel.Tab[] tabs) =>
        this.WithChildren(new TabbedPanel("tabs", tabs) { Anchor = Anchor.Stretch, Margin = new(32, 104, 32, 44) });

    /// <summary>
    /// Skips both the interactable check and onClosed, so only nextAction follows the closing.
    /// </summary>
    public Action CreateCloseHandler(Action nextAction) => () =>
    {
        Close();
        nextAction();
    };

    public void CloseIfInteractable()
    {
        // A press on a window that isn't interactable neither closes it nor runs the callback.
        if (!IsInteractable) return;
        Close();
        onClosed?.Invoke();
    }

    public static Dialog CreateMessageDialog(string name, string title, Element image, string text, Action? afterClose = null)
    {
        var dialog = new Dialog(name, title, 620) { onClosed = afterClose };
        dialog.BackKeyAction = dialog.CloseIfInteractable;
        return dialog.WithChildren(
            UiFactory.CreateLightRays(420).WithOffsetFromTopCentre(0, 250), image.WithOffsetFromTopCentre(0, 250),
            UiFactory.CreateWrappedLabel(text, TextStyles.Heading, 560, 130).WithOffsetFromTopCentre(0, 452),
            CreateButtonWithArrow("btn_ok", "باشه", dialog.CloseIfInteractable));
    }

    public static Button CreateButtonWithArrow(string name, string text, Action click)
    {
        var button = WindowParts.CreateMainButton(name, text, click, WindowParts.CreateArrowIcon());
        button.Size = (400, 132);
        button.Label.Offset = (22, -6);
        return button;
    }

    public Dialog AddConfetti()
    {
        Add(new Confetti("shadi_rangarang")).Destroy(5);
        Audio.Play("reward");
        return this;
    }
}
