namespace Tarnvik.Progression;

/// <summary>A chest on the main page. It shows the player's progress, and can be opened when it is full.</summary>
public sealed class ChestView : Element
{
    private const float ChestSize = 208;

    private readonly Element closedChestView;
    private bool hasShownProgress;

    /// <param name="getHintText">Returns the hint that appears if the player taps the closed chest, for example how many stars are still needed.</param>
    public ChestView(string name, ChestKind kind, ChestProgressView counter, Func<ChestProgressView, string> getHintText) : base(name)
    {
        Size = default;
        ProgressView = counter;
        counter.Offset = (0, 66);
        var hintLabel = new Label("text", "", TextStyles.Heading with { FontSize = 24 });
        var hintPanel = new Image("tip", Skin.Tooltip.SpriteName)
        {
            Active = false, IsTouchable = false, Offset = (0, -186), Size = (330, 62), Children = [hintLabel], Components = [new TimedPopup(1.6f)],
        };
        var closedChestButton = CreateChestButton("chest", kind.ClosedSpriteName);
        closedChestButton.OnClicked.Add(() =>
        {
            hintLabel.Text = getHintText(counter);
            hintPanel.Active = true;
            counter.PlayShakeAnimation();
        });
        FullChestButton = CreateChestButton(name + "_Open", kind.OpenSpriteName);
        FullChestButton.Add(new ChestRockingAnimation());
        FullChestButton.Add(new Label("باز کن!", TextStyles.Button with { FontSize = 34 })
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 48), BlocksTouches = true,
        });
        Add(GlowImage);
        Add(closedChestView = new Element("filling") { Size = default, Children = [closedChestButton, counter, hintPanel] });
        Add(FullChestButton);
    }

    public ChestProgressView ProgressView { get; }

    public Button FullChestButton { get; }

    /// <summary>Rays of light behind the chest, which are visible while new stars are added.</summary>
    public Image GlowImage { get; } = new("particle_addStar", "shine_rays")
    {
        Active = false, IsTouchable = false, Offset = (0, -76), Size = (330, 330), Color = Palette.LightRays.WithAlpha(0.7f),
        Components = [new SpinAnimation()],
    };

    public void ShowProgress(bool isFull, int currentCount, int requiredCount)
    {
        if (hasShownProgress && isFull && !FullChestButton.Active) PlayChestFullAnimation();
        hasShownProgress = true;
        FullChestButton.Active = isFull;
        closedChestView.Active = !isFull;
        ProgressView.SetProgress(currentCount, requiredCount);
    }

    private void PlayChestFullAnimation()
    {
        Audio.Play("lid_springs");
        Add(new Sparkle("sparkle", 12) { Position = new Vector2(0, 80) });
        FullChestButton.Pulse(0.2f, 0.35f);
    }

    internal static Button CreateChestButton(string name, string spriteName) =>
        new(name, spriteName) { Pivot = (0.5f, 1), Offset = (0, 14), Size = (ChestSize, ChestSize) };
}

/// <summary>Shakes a full chest every few seconds, so that the player doesn't forget to open it.</summary>
internal sealed class ChestRockingAnimation : Component, IUpdate
{
    private const float IntervalSeconds = 2.2f, RockSeconds = 0.7f, MaxDegrees = 6;

    public void Update()
    {
        var time = (float)(World.Current.Clock.RealTime % IntervalSeconds);
        Object.Rotation = time >= RockSeconds ? 0 : MaxDegrees * MathF.Sin(time / RockSeconds * 3 * MathF.Tau) * (1 - time / RockSeconds);
    }
}
