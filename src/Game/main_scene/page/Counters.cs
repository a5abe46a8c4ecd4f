namespace Tarnvik.MainPage;

/// <summary>What the player owns, above all views of the page.</summary>
internal static class Counters
{
    public static Element Build(btn_Handeler hub, OptionGen profile)
    {
        var hearts = new CounterPill("hearts", "heart_life", hub.inc_heart) { Anchor = Anchor.TopLeft, Offset = (16, 14) };
        var count = new Label("txt_heart", "", Type.Counter with { OutlineColor = Color.Hex("#7A0528") }) { Offset = (0, -2) };
        hearts.Icon.Tag = "iconGhalb_mainPage";
        hearts.Icon.Add(count);
        hearts.Add(new timer_heart(hearts.Icon, count, text => hearts.Text = text));
        var full = new Image("anim_text_error_msg", Skin.Tooltip.Picture)
        {
            Active = false, Anchor = Anchor.TopLeft, Offset = (16, 88), Size = (250, 62), Touchable = false,
            Children = [new Label("قلبهایت پر است", Type.Heading with { Size = 25 })], Components = [new Passing(1.4f)],
        };
        hub.anim_text_error_msg = full;

        var gems = new CounterPill("gems", "gem") { Anchor = Anchor.Top, Offset = (0, 14) }.Bind(Wallet.Gems);
        gems.Icon.Tag = "iconAlmas_mainPage";
        var coins = new CounterPill("coins", "coin", hub.shop_Panel) { Anchor = Anchor.TopRight, Offset = (-16, 14) }.Bind(Wallet.Coins);
        coins.Icon.Tag = "iconSekke_mainPage";
        (profile.txt_coin, profile.txt_gem) = (coins.Balance, gems.Balance);
        return new Element("Panel_coin_gem_onTop") { Anchor = Anchor.Top, Size = (720, 84), Children = [hearts, gems, coins, full] };
    }
}
