namespace Tarnvik.Social;

/// <summary>A badge with the total score of one group in a battle. It is green if the group is ahead, and red if it is behind.</summary>
internal sealed class GroupScoreBadge : Image
{
    private readonly Label text;

    public GroupScoreBadge(string name) : base(name)
    {
        Size = (154, 54);
        ScalesBordersWithHeight = true;
        Add(text = new Label("sum", "…", TextStyles.CounterNumber) { Offset = (0, -3), Size = (130, 40), MinFontSize = 14 });
        UpdateColor(0);
    }

    public int Total
    {
        set => text.Text = NumberAndTimeFormat.FormatThousands(value);
    }

    public static (string SpriteName, Color OutlineColor) GetBadgeStyle(int scoreComparison) => scoreComparison switch
    {
        > 0 => ("battle_total_ahead", Palette.OutlineOnGreen),
        < 0 => ("battle_total_behind", Palette.OutlineOnRed),
        _ => ("battle_total_even", Palette.OutlineOnGrey),
    };

    public void UpdateColor(int scoreComparison)
    {
        var (spriteName, outlineColor) = GetBadgeStyle(scoreComparison);
        this.ShowSprite(spriteName);
        text.Style = TextStyles.CounterNumber with { FontSize = 29, OutlineColor = outlineColor };
        if (scoreComparison > 0) this.Pulse(0.12f, 0.3f);
    }
}
