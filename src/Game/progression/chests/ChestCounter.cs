namespace Tarnvik.Progression;

/// <summary>How far a chest is from its next opening: a bar, its numbers, and what it counts.</summary>
public sealed class ChestCounter : Element
{
    /// <summary>The part of the bar that lies behind the icon.</summary>
    private const float IconOverlap = 0.2f;

    private readonly ProgressBar bar;
    private readonly Label countLabel;

    public ChestCounter(string name, ProgressBarStyle look, string picture) : base(name)
    {
        Size = (248, 48);
        bar = new ProgressBar("bar", look) { Anchor = Anchor.Stretch };
        countLabel = new Label("txt_count", "", TextStyles.Counter with { Size = 29 }) { Offset = (-16, -1) };
        Icon = new Image("icon", picture) { Anchor = Anchor.Right, Pivot = (0.5f, 0.5f), Offset = (-22, -2), Size = (66, 66) };
        Add(bar);
        Add(countLabel);
        Add(Icon);
    }

    public Image Icon { get; }

    /// <summary>How much the chest still waits for, and when it opens.</summary>
    public int RemainingCount { get; private set; }

    public int RequiredCount { get; private set; }

    public void SetProgress(int has, int needed)
    {
        RemainingCount = Math.Max(0, needed - has);
        RequiredCount = needed;
        countLabel.Text = $"{has}/{needed}";
        bar.Value = has <= 0 ? 0 : float.Lerp(IconOverlap, 1, Math.Clamp((float)has / needed, 0, 1));
    }

    /// <summary>Something has arrived.</summary>
    public void PlayArrival() =>
        countLabel.Animate(0.5f, share => countLabel.Scale = Icon.Scale = new Vector2(1 + 0.3f * (1 - share) * MathF.Sin(share * 5 * MathF.PI)));
}
