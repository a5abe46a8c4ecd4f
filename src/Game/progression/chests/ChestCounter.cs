namespace Tarnvik.Progression;

/// <summary>How far a chest is from its next opening: a bar, its numbers, and what it counts.</summary>
public sealed class ChestCounter : Element
{
    /// <summary>The part of the bar that lies behind the icon.</summary>
    private const float Hidden = 0.2f;

    private readonly Bar bar;
    private readonly Label text;

    public ChestCounter(string name, BarLook look, string picture) : base(name)
    {
        Size = (248, 48);
        bar = new Bar("bar", look) { Anchor = Anchor.Stretch };
        text = new Label("txt_count", "", Type.Counter with { Size = 29 }) { Offset = (-16, -1) };
        Icon = new Image("icon", picture) { Anchor = Anchor.Right, Pivot = (0.5f, 0.5f), Offset = (-22, -2), Size = (66, 66) };
        Add(bar);
        Add(text);
        Add(Icon);
    }

    public Image Icon { get; }

    /// <summary>How much the chest still waits for, and when it opens.</summary>
    public int Missing { get; private set; }

    public int Needed { get; private set; }

    public void Show(int has, int needed)
    {
        Missing = Math.Max(0, needed - has);
        Needed = needed;
        text.Text = $"{has}/{needed}";
        bar.Value = has <= 0 ? 0 : float.Lerp(Hidden, 1, Math.Clamp((float)has / needed, 0, 1));
    }

    /// <summary>Something has arrived.</summary>
    public void Punch() =>
        text.Animate(0.5f, share => text.Scale = Icon.Scale = new Vector2(1 + 0.3f * (1 - share) * MathF.Sin(share * 5 * MathF.PI)));
}
