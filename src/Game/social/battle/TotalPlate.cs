namespace Tarnvik.Social;

/// <summary>What one side of a battle has gathered: green when it is ahead, red when behind.</summary>
internal sealed class TotalPlate : Image
{
    private static readonly (string Picture, string Outline)[] looks =
        [("battle_total_behind", "#7A0528"), ("battle_total_even", "#1C2347"), ("battle_total_ahead", "#0A5A24")];

    private readonly Label text;

    public TotalPlate(string name) : base(name)
    {
        Size = (154, 54);
        KeepsHeight = true;
        Add(text = new Label("sum", "…", Type.Counter) { Offset = (0, -3), Size = (130, 40), SmallestSize = 14 });
        Wear(0);
    }

    public int Sum
    {
        set => text.Text = Figures.Grouped(value);
    }

    /// <param name="lead">-1, 0 or 1.</param>
    public void Wear(int lead)
    {
        var (picture, outline) = looks[lead + 1];
        this.Show(picture);
        text.Style = Type.Counter with { Size = 29, OutlineColor = Color.Hex(outline) };
        if (lead > 0) this.Pulse(0.12f, 0.3f);
    }
}
