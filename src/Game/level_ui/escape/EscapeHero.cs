namespace Tarnvik.LevelUi;

/// <summary>Who flees: the kid (0) or the squirrel (1). Its place is that of its feet.</summary>
internal sealed class EscapeHero : Image
{
    private const float JumpSeconds = 0.35f, JumpHeight = 46, JumpTiltDegrees = 10, FrightSeconds = 2.5f;

    private readonly int characterIndex;
    private Tween? animation;

    public EscapeHero(int character, Point feet) : base("zur_ch_farar", SpriteName(character, "stand"))
    {
        this.characterIndex = character;
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 313 / 320f);
        Offset = feet;
        Size = (88, 110);
        Add(new PulseAnimation { Seconds = 1.1f });
    }

    public bool IsJumping { get; private set; }

    /// <param name="pose">"stand", "jump", "scared", "win" or "lose".</param>
    public static string SpriteName(int character, string pose) => $"escape_{character + 1}_{pose}";

    public void ShowPose(string pose)
    {
        animation?.Cancel();
        Rotation = 0;
        IsJumping = pose == "jump";
        Sprite = World.Current.Assets.Sprite(SpriteName(characterIndex, pose));
    }

    public Tween JumpTo(Point feet)
    {
        ShowPose("jump");
        var from = Offset;
        return animation = World.Current.Tweens.Start(JumpSeconds, t =>
        {
            Offset = Point.Lerp(from, feet, t) - (0, JumpHeight * 4 * t * (1 - t));
            Rotation = JumpTiltDegrees * float.SinPi(t);
        }, this).Then(() => ShowPose("stand"));
    }

    /// <summary>Trembles for a moment, and stays scared until the next jump.</summary>
    public void PlayFright()
    {
        ShowPose("scared");
        animation = World.Current.Tweens.Start(FrightSeconds, t => Rotation = 4 * (1 - t) * float.SinPi(36 * t), this);
    }
}
