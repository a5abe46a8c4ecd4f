using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Light, paper and the stars of a win. The stars come alone, in the middle of the picture, and make room for the window
/// that follows.
/// </summary>
internal sealed class WinCelebration : Element
{
    /// <summary>The stars stand this far above the upper edge of the window.</summary>
    private const float StarsAboveWindow = 96;

    /// <summary>How much lower and larger they are while they are alone.</summary>
    private const float IntroOffsetY = 300, IntroScale = 1.12f;

    private const float RiseSeconds = 0.4f;

    private readonly WinStars stars = new("stars") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, -StarsAboveWindow) };
    private readonly Label titleLabel = new("words", "", TextStyles.Amount with { Size = 66, Outline = 7, ShadowDistance = 4 })
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, IntroOffsetY + 110), Size = (680, 120), Active = false,
    };

    public WinCelebration() : base("WonStage")
    {
        Active = false;
        Anchor = Anchor.Stretch;
        Add(new Cover("ground", Palette.Night.WithAlpha(0.6f)) { Components = [new BackdropFade()] });
        // The rays are far larger than the picture, so that their edge is never seen.
        Add(MenuParts.Rays((0, 260), 2600, Palette.Gold.WithAlpha(0.42f)));
        Add(new Confetti("confetti"));
        Add(new Element("place") { Size = WinMenu.WindowSize, Offset = WinMenu.WindowOffset, Children = [titleLabel, stars] });
        IntroTrigger = new Element("Panel_win_levelCompelete") { Active = false, Components = [new IntroPlayer(this)] };
    }

    /// <summary>The controller switches it on for the moment that belongs to the stars.</summary>
    public Element IntroTrigger { get; }

    private void PlayIntro()
    {
        Active = true;
        MoveStars(0);
        titleLabel.Text = $"{LevelTitle.TextFor(LevelManager.THIS)} را بردی!";
        titleLabel.Active = true;
        titleLabel.Scale = Vector2.Zero;
        World.Current.Tweens.Start(0.4f, share => titleLabel.Scale = new Vector2(share), this).WithEase(Eases.OutBack).WithDelay(0.3f);
    }

    private void MakeRoomForWindow()
    {
        titleLabel.Active = false;
        if (ActiveInHierarchy) World.Current.Tweens.Start(RiseSeconds, MoveStars, this).WithEase(Eases.OutCubic);
    }

    private void MoveStars(float share)
    {
        stars.Position = new Vector2(0, -IntroOffsetY * (1 - share));
        stars.Scale = new Vector2(float.Lerp(IntroScale, 1, share));
    }

    private sealed class IntroPlayer(WinCelebration stage) : Component
    {
        protected override void OnEnabled()
        {
            stage.PlayIntro();
            // It comes home as the third star lands.
            Audio.Play("complete_2");
            RunCoroutine(stage.stars.FlyIn(LevelManager.THIS.stars));
        }

        protected override void OnDisabled() => stage.MakeRoomForWindow();
    }
}
