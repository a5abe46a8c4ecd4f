namespace Tarnvik.Progression;

/// <summary>A chest on its pedestal in the garden: closed with its counter, or full and waiting for a tap.</summary>
public sealed class ChestView : Element
{
    private const float ChestSize = 208;

    private readonly Element closedView;
    private bool hasShownState;

    /// <param name="says">When it opens, for who taps it before that.</param>
    public ChestView(string name, ChestKind kind, ChestCounter counter, Func<ChestCounter, string> says) : base(name)
    {
        Size = default;
        Counter = counter;
        counter.Offset = (0, 66);
        var words = new Label("text", "", TextStyles.Heading with { Size = 24 });
        var tip = new Image("tip", Skin.Tooltip.SpriteName)
        {
            Active = false, Touchable = false, Offset = (0, -186), Size = (330, 62), Children = [words], Components = [new TimedPopup(1.6f)],
        };
        var closed = CreateChestButton("chest", kind.ClosedSprite);
        closed.Clicked.Add(() =>
        {
            words.Text = says(counter);
            tip.Active = true;
            counter.PlayArrival();
        });
        FullChest = CreateChestButton(name + "_Open", kind.OpenSprite);
        FullChest.Add(new RockingAnimation());
        FullChest.Add(new Label("باز کن!", TextStyles.Button with { Size = 34 })
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 48), BlocksTouches = true,
        });
        Add(Glow);
        Add(closedView = new Element("filling") { Size = default, Children = [closed, counter, tip] });
        Add(FullChest);
    }

    public ChestCounter Counter { get; }

    /// <summary>The full chest, which opens.</summary>
    public Button FullChest { get; }

    /// <summary>Shines while something arrives.</summary>
    public Image Glow { get; } = new("particle_addStar", "shine_rays")
    {
        Active = false, Touchable = false, Offset = (0, -76), Size = (330, 330), Color = Palette.Sunlight.WithAlpha(0.7f),
        Components = [new SpinAnimation()],
    };

    public void SetState(bool isFull, int has, int needed)
    {
        if (hasShownState && isFull && !FullChest.Active) PlayFullEffect();
        hasShownState = true;
        FullChest.Active = isFull;
        closedView.Active = !isFull;
        Counter.SetProgress(has, needed);
    }

    /// <summary>It springs open before the player's eyes.</summary>
    private void PlayFullEffect()
    {
        Audio.Play("lid_springs");
        Add(new Sparkle("sparkle", 12) { Position = new Vector2(0, 80) });
        FullChest.Pulse(0.2f, 0.35f);
    }

    /// <summary>With its feet on the pedestal.</summary>
    internal static Button CreateChestButton(string name, string picture) => new(name, picture) { Pivot = (0.5f, 1), Offset = (0, 14), Size = (ChestSize, ChestSize) };
}

/// <summary>Shakes itself now and then, so that nobody forgets what is in it.</summary>
internal sealed class RockingAnimation : Component, IUpdate
{
    private const float IntervalSeconds = 2.2f, RockSeconds = 0.7f, MaxDegrees = 6;

    public void Update()
    {
        var time = (float)(World.Current.Clock.RealTime % IntervalSeconds);
        Object.Rotation = time >= RockSeconds ? 0 : MaxDegrees * MathF.Sin(time / RockSeconds * 3 * MathF.Tau) * (1 - time / RockSeconds);
    }
}
