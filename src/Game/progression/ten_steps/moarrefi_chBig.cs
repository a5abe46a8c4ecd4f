using Tarnvik.MainPage;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Points at the icon of the ten steps, once, and brings the tickets for them: all else goes dark. Any touch ends it.</summary>
public static class moarrefi_chBig
{
    public const string ShownKey = "chBig_MoarrefiShode";

    public const int FromLevel = 12;

    public static bool IsDue => World.Current.Store.Int(ShownKey) <= 0 && Player.HighestLevel >= FromLevel && Player.ChallengeStep <= 0;

    internal static Element? show_beshe(PageIcon icon)
    {
        if (!IsDue) return null;
        World.Current.Store.Set(ShownKey, 1);
        Chalesh_Ticket.Add(Chalesh_Ticket.RequiredCount - Chalesh_Ticket.Count);
        World.Current.Store.TrySave();
        Audio.Play("notification");

        var view = new Element("moarrefi_chBig") { Anchor = Anchor.Stretch, Components = [new FadeInAnimation()] };
        void close_beshe() => view.Active = false;
        var arrow = UiParts.Icon("pekan_Eshare", "arrow_right", 76).FromTop(-104, 46);
        arrow.MoveTo(new Vector2(-16, 0), 0.4f).WithEase(Eases.InOutSine).Repeat(0, pingPong: true);
        var twin = new PageIcon("btn_introduced", icon.Slot, icon.IconImage.Sprite!.Name, "ده پله", close_beshe)
        {
            Clicked = { icon.Press }, Children = [arrow, CreateTextPanel().FromTop(-350, 50)], Components = [new FollowElement(icon)],
        };
        view.Back = close_beshe;
        view.Add(new Cover("bg_black", Palette.Night.WithAlpha(0.75f)));
        view.Add(new Button("btn_close", "icon_button") { Anchor = Anchor.Window, Sprite = null, Clicked = { close_beshe } });
        view.Add(twin);
        return view;
    }

    private static Image CreateTextPanel() => new("words", Skin.InnerPanel.SpriteName)
    {
        Size = (390, 206),
        Children =
        [
            CreateFittedLabel("title", StepsWindow.Title, TextStyles.Name with { Size = 36 }, 340).FromTop(0, 50),
            new Label("txt", "پلهها را یکییکی بالا برو\nو عضو باشگاه شو!\nده بلیت ورود هدیهٔ توست.", TextStyles.Secondary) { Size = (350, 112), Wraps = true }.FromTop(0, 132),
        ],
    };

    /// <summary>Keeps its element over another, whatever the size of the window.</summary>
    private sealed class FollowElement(Element other) : Component, ILateUpdate
    {
        protected override void OnEnabled() => LateUpdate();

        public void LateUpdate() => Object.WorldPosition = other.WorldPosition;
    }
}
