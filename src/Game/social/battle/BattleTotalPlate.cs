namespace Tarnvik.Social;

/// <summary>What one side of a battle has gathered: green when it is ahead, red when behind.</summary>
internal sealed class BattleTotalPlate : Image
{
    private readonly Label text;

    public BattleTotalPlate(string name) : base(name)
    {
        Size = (154, 54);
        ScalesWithHeight = true;
        Add(text = new Label("sum", "…", TextStyles.Counter) { Offset = (0, -3), Size = (130, 40), MinFontSize = 14 });
        ApplyLead(0);
    }

    public int Total
    {
        set => text.Text = NumberFormat.Grouped(value);
    }

    /// <summary>The ground of a side's count, and the outline of its figures.</summary>
    /// <param name="lead">Above 0 for the side that is ahead, below for the one behind.</param>
    public static (string Picture, Color Outline) StyleFor(int lead) => lead switch
    {
        > 0 => ("battle_total_ahead", Palette.OnGreen),
        < 0 => ("battle_total_behind", Palette.OnRed),
        _ => ("battle_total_even", Palette.OnGrey),
    };

    public void ApplyLead(int lead)
    {
        var (picture, outline) = StyleFor(lead);
        this.Show(picture);
        text.Style = TextStyles.Counter with { Size = 29, OutlineColor = outline };
        if (lead > 0) this.Pulse(0.12f, 0.3f);
    }
}
