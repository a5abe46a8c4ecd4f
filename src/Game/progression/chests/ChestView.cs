namespace Tarnvik.Progression;

/// <summary>A chest on its pedestal in the garden: closed with its counter, or full and waiting for a tap.</summary>
public sealed class ChestView : Element
{
    private const float Side = 208;

    private readonly Element filling;
    private bool isKnown;

    /// <param name="says">When it opens, for who taps it before that.</param>
    public ChestView(string name, ChestKind kind, ChestCounter counter, Func<ChestCounter, string> says) : base(name)
    {
        Size = default;
        Counter = counter;
        counter.Offset = (0, 66);
        var words = new Label("text", "", Type.Heading with { Size = 24 });
        var tip = new Image("tip", Skin.Tooltip.Picture)
        {
            Active = false, Touchable = false, Offset = (0, -186), Size = (330, 62), Children = [words], Components = [new Passing(1.6f)],
        };
        var closed = Standing("chest", kind.Closed);
        closed.Click.Add(() =>
        {
            words.Text = says(counter);
            tip.Active = true;
            counter.Punch();
        });
        Full = Standing(name + "_Open", kind.Open);
        Full.Add(new Rocking());
        Full.Add(new Label("باز کن!", Type.Button with { Size = 34 })
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 48), IsTarget = true,
        });
        Add(Light);
        Add(filling = new Element("filling") { Size = default, Children = [closed, counter, tip] });
        Add(Full);
    }

    public ChestCounter Counter { get; }

    /// <summary>The full chest, which opens.</summary>
    public Button Full { get; }

    /// <summary>Shines while something arrives.</summary>
    public Image Light { get; } = new("particle_addStar", "shine_rays")
    {
        Active = false, Touchable = false, Offset = (0, -76), Size = (330, 330), Color = Palette.Sunlight.WithAlpha(0.7f),
        Components = [new Turning()],
    };

    public void Show(bool isFull, int has, int needed)
    {
        if (isKnown && isFull && !Full.Active) Celebrate();
        isKnown = true;
        Full.Active = isFull;
        filling.Active = !isFull;
        Counter.Show(has, needed);
    }

    /// <summary>It springs open before the player's eyes.</summary>
    private void Celebrate()
    {
        Audio.Play("lid_springs");
        Add(new Sparkle("sparkle", 12) { Position = new Vector2(0, 80) });
        Full.Pulse(0.2f, 0.35f);
    }

    /// <summary>With its feet on the pedestal.</summary>
    internal static Button Standing(string name, string picture) => new(name, picture) { Pivot = (0.5f, 1), Offset = (0, 14), Size = (Side, Side) };
}

/// <summary>Shakes itself now and then, so that nobody forgets what is in it.</summary>
internal sealed class Rocking : Component, IUpdate
{
    private const float Every = 2.2f, Length = 0.7f, Degrees = 6;

    public void Update()
    {
        var time = (float)(World.Current.Clock.RealTime % Every);
        Object.Rotation = time >= Length ? 0 : Degrees * MathF.Sin(time / Length * 3 * MathF.Tau) * (1 - time / Length);
    }
}
