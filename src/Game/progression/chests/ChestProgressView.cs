namespace Tarnvik.Progression;

/// <summary>Shows how close a chest on the main page is to opening, for example 3 of 10 stars.</summary>
public sealed class ChestProgressView : Element
{
    /// <summary>The fraction of the progress bar's width that is hidden behind the icon.</summary>
    private const float IconOverlapRatio = 0.2f;

    private readonly ProgressBar progressBar;
    private readonly Label countLabel;

    public ChestProgressView(string name, ProgressBarStyle barStyle, string iconSpriteName) : base(name)
    {
        Size = (248, 48);
        progressBar = new ProgressBar("bar", barStyle) { Anchor = Anchor.Stretch };
        countLabel = new Label("txt_count", "", TextStyles.CounterNumber with { FontSize = 29 }) { Offset = (-16, -1) };
        Icon = new Image("icon", iconSpriteName) { Anchor = Anchor.Right, Pivot = (0.5f, 0.5f), Offset = (-22, -2), Size = (66, 66) };
        Add(progressBar);
        Add(countLabel);
        Add(Icon);
    }

    public Image Icon { get; }

    /// <summary>The number of stars or levels still needed to open the chest.</summary>
    public int RemainingCount { get; private set; }

    public int RequiredCount { get; private set; }

    public void SetProgress(int currentCount, int requiredCount)
    {
        RemainingCount = Math.Max(0, requiredCount - currentCount);
        RequiredCount = requiredCount;
        countLabel.Text = $"{currentCount}/{requiredCount}";
        progressBar.Progress = currentCount <= 0 ? 0 : float.Lerp(IconOverlapRatio, 1, Math.Clamp((float)currentCount / requiredCount, 0, 1));
    }

    public void PlayShakeAnimation() =>
        countLabel.Animate(0.5f, progress => countLabel.Scale = Icon.Scale = new Vector2(1 + 0.3f * (1 - progress) * MathF.Sin(progress * 5 * MathF.PI)));
}
