namespace Tarnvik.LevelUi;

/// <summary>Who flees: the kid (0) or the squirrel (1). Its place is that of its feet.</summary>
internal sealed class EscapeHero : Image
{
    private const float JumpSeconds = 0.35f, JumpHeight = 46, Tilt = 10, FrightSeconds = 2.5f;

    private readonly int character;
    private Tween? motion;

    public EscapeHero(int character, Point feet) : base("zur_ch_farar", Picture(character, "stand"))
    {
        this.character = character;
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 313 / 320f);
        Offset = feet;
        Size = (88, 110);
        Add(new Breathing { Seconds = 1.1f });
    }

    public bool IsJumping { get; private set; }

    /// <param name="pose">"stand", "jump", "scared", "win" or "lose".</param>
    public static string Picture(int character, string pose) => $"escape_{character + 1}_{pose}";

    public void Show(string pose)
    {
        motion?.Cancel();
        Rotation = 0;
        IsJumping = pose == "jump";
        Sprite = World.Current.Assets.Sprite(Picture(character, pose));
    }

    public Tween JumpTo(Point feet)
    {
        Show("jump");
        var from = Offset;
        return motion = World.Current.Tweens.To(JumpSeconds, t =>
        {
            Offset = Point.Lerp(from, feet, t) - (0, JumpHeight * 4 * t * (1 - t));
            Rotation = Tilt * float.SinPi(t);
        }, this).Then(() => Show("stand"));
    }

    /// <summary>Trembles for a moment, and stays scared until the next jump.</summary>
    public void TakeFright()
    {
        Show("scared");
        motion = World.Current.Tweens.To(FrightSeconds, t => Rotation = 4 * (1 - t) * float.SinPi(36 * t), this);
    }
}
