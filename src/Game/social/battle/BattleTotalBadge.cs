namespace Tarnvik.Social;

/// <summary>What one side of a battle has gathered: green when it is ahead, red when behind.</summary>
internal sealed class BattleTotalBadge : Image
{
    private readonly Label text;

    public BattleTotalBadge(string name) : base(name)
    {
        Size = (154, 54);
        ScalesBordersWithHeight = true;
        Add(text = new Label("sum", "…", TextStyles.Counter) { Offset = (0, -3), Size = (130, 40), MinFontSize = 14 });
        ShowLead(0);
    }

    public int Total
    {
        set => text.Text = NumberFormat.FormatThousands(value);
    }

    /// <summary>The ground of a side's count, and the outline of its figures.</summary>
    /// <param name="leadSign">Above 0 for the side that is ahead, below for the one behind.</param>
    public static (string SpriteName, Color OutlineColor) GetBadgeStyle(int leadSign) => leadSign switch
    {
        > 0 => ("battle_total_ahead", Palette.OutlineOnGreen),
        < 0 => ("battle_total_behind", Palette.OutlineOnRed),
        _ => ("battle_total_even", Palette.OutlineOnGrey),
    };

    public void ShowLead(int leadSign)
    {
        var (spriteName, outlineColor) = GetBadgeStyle(leadSign);
        this.ShowSprite(spriteName);
        text.Style = TextStyles.Counter with { FontSize = 29, OutlineColor = outlineColor };
        if (leadSign > 0) this.Pulse(0.12f, 0.3f);
    }
}
