using Tarnvik.MainPage;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Introduces the ten-step challenge once: highlights its icon and gives the player the tickets for entering. Any tap ends the introduction.</summary>
public static class moarrefi_chBig
{
    public const string WasIntroductionShownKey = "chBig_MoarrefiShode";

    public const int FromLevel = 12;

    public static bool IsIntroductionDue =>
        World.Current.Storage.GetInt(WasIntroductionShownKey) <= 0 && Player.HighestLevel >= FromLevel && Player.TenStepChallengeStep <= 0
            && !TenStepChallengeProgress.HasChallengeEnded;

    internal static Element? show_beshe(MainPageIcon icon)
    {
        if (!IsIntroductionDue) return null;
        World.Current.Storage.Set(WasIntroductionShownKey, 1);
        Chalesh_Ticket.Add(Chalesh_Ticket.RequiredTicketCount - Chalesh_Ticket.Count);
        World.Current.Storage.TrySave();
        Audio.Play("notification");

        var view = new Element("moarrefi_chBig") { Anchor = Anchor.Stretch, Components = [new FadeInAnimation()] };
        void close_beshe() => view.Active = false;
        var arrow = UiFactory.CreateIcon("pekan_Eshare", "arrow_right", 76).WithOffsetFromTopCentre(-104, 46);
        arrow.MoveTo(new Vector2(-16, 0), 0.4f).WithEase(Easings.InOutSine).Repeat(0, reversesEverySecondRun: true);
        var iconCopy = new MainPageIcon("btn_introduced", icon.Slot, icon.IconImage.Sprite!.Name, "ده پله", close_beshe)
        {
            OnClicked = { icon.ClickIfUsable }, Children = [arrow, CreateIntroductionPanel().WithOffsetFromTopCentre(-350, 50)],
            Components = [new ElementFollower(icon)],
        };
        view.BackKeyAction = close_beshe;
        view.Add(new FullScreenCover("bg_black", Palette.DarkBackdrop.WithAlpha(0.75f)) { Components = [new BackdropFadeIn()] });
        view.Add(new Button("btn_close", "icon_button")
        {
            Anchor = Anchor.StretchToAppWindow, Sprite = null, OnClicked = { close_beshe },
            // This button costs nothing. But the introduction is shown only once, so ignore a press that was still meant for the page behind it.
            HasCost = true,
        });
        view.Add(iconCopy);
        Screen.Current.IgnoreEscapeBriefly();
        return view;
    }

    private static Image CreateIntroductionPanel() => new("words", Skin.InnerPanel.SpriteName)
    {
        Size = (390, 206),
        Children =
        [
            CreateFittedLabel("title", TenStepChallengeWindow.Title, TextStyles.ListRowTitle with { FontSize = 36 }, 340).WithOffsetFromTopCentre(0, 50),
            new Label("txt", "پلهها را یکییکی بالا برو\nو عضو باشگاه شو!\nده بلیت ورود هدیهٔ توست.", TextStyles.SecondaryText)
            {
                Size = (350, 112), WrapsLines = true
            }.WithOffsetFromTopCentre(0, 132),
        ],
    };

    /// <summary>Keeps an element at the same position as another one, even if the size of the app window changes.</summary>
    private sealed class ElementFollower(Element target) : Component, ILateUpdate
    {
        protected override void OnEnabled() => LateUpdate();

        public void LateUpdate() => Object.WorldPosition = target.WorldPosition;
    }
}
