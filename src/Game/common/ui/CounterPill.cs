namespace Tarnvik.Common;

/// <summary>Shows an amount with its icon on the right. If the player can get more, there is a plus button on the left.</summary>
public sealed class CounterPill : Image
{
    public CounterPill(string name, string icon, Action? more = null) : base(name, Skin.Pill.SpriteName)
    {
        Size = (208, 60);
        Icon = new Image("icon", icon) { Anchor = Anchor.Right, Offset = (4, -2), Size = (62, 62) };
        Number = new Label("txt_value", "", Skin.Pill.TextStyle) { Offset = (0, -1), Size = (84, 44), MinFontSize = 16 };
        Add(Icon);
        Add(Number);
        if (more == null) return;
        PlusButton = new Button("btn_more", Skin.RoundGreenButton)
        {
            Anchor = Anchor.Left, Offset = (0, -2), Size = (48, 50), Clicked = { more },
            Children = [new Image("plus", "plus") { Size = (34, 34), Offset = (0, -1) }],
        };
        Add(PlusButton);
        MakeTappable(more);
    }

    /// <summary>The heart counter, in its usual position at the top of the screen.</summary>
    /// <param name="more">Runs when the player taps the counter, unless their hearts are full.</param>
    public static CounterPill OfHearts(Action more)
    {
        var anim_text_error_msg = new Image("anim_text_error_msg", Skin.Tooltip.SpriteName)
        {
            Active = false, Anchor = Anchor.TopLeft, Offset = (0, 74), Size = (250, 62), Touchable = false,
            Children = [new Label("قلبهایت پر است", TextStyles.Heading with { Size = 25 })], Components = [new TimedPopup(1.4f)],
        };
        return new CounterPill("hearts", "heart_life", Ask) { Anchor = Anchor.TopLeft, Offset = (16, 14) }.BindHearts().With(anim_text_error_msg);

        void Ask()
        {
            anim_text_error_msg.Active = false;
            if (Hearts.IsFull) anim_text_error_msg.Active = true;
            else more();
        }
    }

    public static CounterPill OfGems() => new CounterPill("gems", "gem") { Anchor = Anchor.Top, Offset = (0, 14) }.Bind(Wallet.Gems);

    public static CounterPill OfCoins(Action? more = null) =>
        new CounterPill("coins", "coin", more) { Anchor = Anchor.TopRight, Offset = (-16, 14) }.Bind(Wallet.Coins);

    public Image Icon { get; }

    public Label Number { get; }

    /// <summary>Null if the player can't get more here.</summary>
    public Button? PlusButton { get; }

    public string Text
    {
        get => Number.Text;
        set => Number.Text = value;
    }

    /// <summary>Updates the number. Null if the counter isn't bound to a purse.</summary>
    public BalanceDisplay? Balance { get; private set; }

    /// <summary>Makes the whole counter react to a tap, because the plus button alone is too small for a finger.</summary>
    public void MakeTappable(Action tap)
    {
        BlocksTouches = true;
        Add(new TouchEvents
        {
            Clicked = _ =>
            {
                InterfaceSounds.PlayClick();
                tap();
            },
        });
    }

    /// <summary>Shows the number of hearts and the time until the next one.</summary>
    public CounterPill BindHearts()
    {
        var count = new Label("txt_heart", "", TextStyles.Counter with { OutlineColor = Palette.OnRed }) { Offset = (0, -2) };
        Icon.Add(count);
        Add(new timer_heart(Icon, count, Number, PlusButton));
        return this;
    }

    /// <summary>Shows the balance of a purse and keeps it up to date.</summary>
    public CounterPill Bind(Purse purse)
    {
        Balance = Add(new BalanceDisplay(purse, Number));
        return this;
    }
}
