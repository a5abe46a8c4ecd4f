namespace Tarnvik.Common;

/// <summary>Shows an amount, such as the player's coins, with an icon. Some counters also have a plus button for getting more.</summary>
public sealed class BalanceCounter : Image
{
    public BalanceCounter(string name, string icon, Action? getMore = null) : base(name, Skin.CounterBackground.SpriteName)
    {
        Size = (208, 60);
        Icon = new Image("icon", icon) { Anchor = Anchor.Right, Offset = (4, -2), Size = (62, 62) };
        Number = new Label("txt_value", "", Skin.CounterBackground.TextStyle) { Offset = (0, -1), Size = (84, 44), MinFontSize = 16 };
        Add(Icon);
        Add(Number);
        if (getMore == null) return;
        PlusButton = new Button("btn_more", Skin.RoundGreenButton)
        {
            Anchor = Anchor.Left, Offset = (0, -2), Size = (48, 50), OnClicked = { getMore },
            Children = [new Image("plus", "plus") { Size = (34, 34), Offset = (0, -1) }],
        };
        Add(PlusButton);
        MakeTappable(getMore);
    }

    /// <summary>Creates the heart counter, in its usual position at the top of the screen.</summary>
    /// <param name="getMore">Called when the player taps the counter, unless their hearts are full.</param>
    public static BalanceCounter CreateHeartCounter(Action getMore)
    {
        var anim_text_error_msg = new Image("anim_text_error_msg", Skin.Tooltip.SpriteName)
        {
            Active = false, Anchor = Anchor.TopLeft, Offset = (0, 74), Size = (250, 62), IsTouchable = false,
            Children = [new Label("قلبهایت پر است", TextStyles.Heading with { FontSize = 25 })], Components = [new TimedPopup(1.4f)],
        };
        return new BalanceCounter("hearts", "heart_life", GetMoreUnlessFull) { Anchor = Anchor.TopLeft, Offset = (16, 14) }.ShowHeartCount()
            .WithChildren(anim_text_error_msg);

        void GetMoreUnlessFull()
        {
            anim_text_error_msg.Active = false;
            if (Hearts.AreHeartsFull) anim_text_error_msg.Active = true;
            else getMore();
        }
    }

    public static BalanceCounter CreateGemCounter() => new BalanceCounter("gems", "gem") { Anchor = Anchor.Top, Offset = (0, 14) }.ShowBalance(Wallet.Gems);

    public static BalanceCounter CreateCoinCounter(Action? getMore = null) =>
        new BalanceCounter("coins", "coin", getMore) { Anchor = Anchor.TopRight, Offset = (-16, 14) }.ShowBalance(Wallet.Coins);

    public Image Icon { get; }

    public Label Number { get; }

    public Button? PlusButton { get; }

    public string NumberText
    {
        get => Number.Text;
        set => Number.Text = value;
    }

    /// <summary>The component that keeps the number up to date. Null if the counter doesn't show the player's coins or gems.</summary>
    public BalanceLabelUpdater? BalanceLabelUpdater { get; private set; }

    /// <summary>Makes the whole counter react to a tap. Some counters have no plus button, and the button alone is too small for a finger.</summary>
    public void MakeTappable(Action onTap)
    {
        BlocksTouches = true;
        Add(new TouchEvents
        {
            OnClicked = _ =>
            {
                InterfaceSounds.PlayClickSound();
                onTap();
            },
        });
    }

    /// <summary>Makes this counter show the number of hearts and the time until the next one.</summary>
    public BalanceCounter ShowHeartCount()
    {
        var count = new Label("txt_heart", "", TextStyles.CounterNumber with { OutlineColor = Palette.OutlineOnRed }) { Offset = (0, -2) };
        Icon.Add(count);
        Add(new timer_heart(Icon, count, Number, PlusButton));
        return this;
    }

    public BalanceCounter ShowBalance(CurrencyBalance balance)
    {
        BalanceLabelUpdater = Add(new BalanceLabelUpdater(balance, Number));
        return this;
    }
}
