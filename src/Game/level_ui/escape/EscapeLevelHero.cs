namespace Tarnvik.LevelUi;

/// <summary>The character that flees from the rising syrup in an escape level.</summary>
internal sealed class EscapeLevelHero : Image
{
    private const float JumpSeconds = 0.35f, JumpHeight = 46, JumpTiltDegrees = 10, FrightSeconds = 2.5f;

    private readonly int characterIndex;
    private Tween? currentAnimation;

    public EscapeLevelHero(int characterIndex, Point feetPosition) : base("zur_ch_farar", GetSpriteName(characterIndex, "stand"))
    {
        this.characterIndex = characterIndex;
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 313 / 320f);
        Offset = feetPosition;
        Size = (88, 110);
        Add(new PulseAnimation { PeriodSeconds = 1.1f });
    }

    public bool IsJumping { get; private set; }

    /// <param name="characterIndex">0 for the kid, 1 for the squirrel.</param>
    /// <param name="pose">"stand", "jump", "scared", "win" or "lose".</param>
    public static string GetSpriteName(int characterIndex, string pose) => $"escape_{characterIndex + 1}_{pose}";

    public void ShowPose(string pose)
    {
        currentAnimation?.Cancel();
        Rotation = 0;
        IsJumping = pose == "jump";
        Sprite = World.Current.Assets.GetSprite(GetSpriteName(characterIndex, pose));
    }

    public Tween JumpTo(Point feetPosition)
    {
        ShowPose("jump");
        var from = Offset;
        return currentAnimation = World.Current.Tweens.Start(JumpSeconds, t =>
        {
            Offset = Point.Lerp(from, feetPosition, t) - (0, JumpHeight * 4 * t * (1 - t));
            Rotation = JumpTiltDegrees * float.SinPi(t);
        }, this).OnCompleted(() => ShowPose("stand"));
    }

    /// <summary>Makes the hero tremble for a moment, then hold the scared pose until the next jump.</summary>
    public void PlayFrightAnimation()
    {
        ShowPose("scared");
        currentAnimation = World.Current.Tweens.Start(FrightSeconds, t => Rotation = 4 * (1 - t) * float.SinPi(36 * t), this);
    }
}
