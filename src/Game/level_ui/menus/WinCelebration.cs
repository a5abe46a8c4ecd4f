using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The celebration after a win: light rays, confetti and stars. The stars then move up to make space for the result window.</summary>
internal sealed class WinCelebration : Element
{
    private const float StarDistanceAboveWindow = 96;

    /// <summary>The offset and scale of the stars while they are shown alone, relative to their final place above the result window.</summary>
    private const float IntroStarsOffsetY = 300, IntroStarsScale = 1.12f;

    private const float StarRiseSeconds = 0.4f;

    private readonly EarnedStarsDisplay stars = new("stars") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, -StarDistanceAboveWindow) };
    private readonly Label titleLabel = new("words", "", TextStyles.LargeAmount with { FontSize = 66, OutlineWidth = 7, ShadowDistance = 4 })
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, IntroStarsOffsetY + 110), Size = (680, 120), Active = false,
    };

    public WinCelebration() : base("WonStage")
    {
        Active = false;
        Anchor = Anchor.Stretch;
        Add(new FullScreenCover("ground", Palette.DarkBackdrop.WithAlpha(0.6f)) { Components = [new BackdropFadeIn()] });
        // The rays are much larger than the screen, so that their edge is never visible.
        Add(WindowParts.CreateLightRays((0, 260), 2600, Palette.Gold.WithAlpha(0.42f)));
        Add(new Confetti("confetti"));
        Add(new Element("place") { Size = LevelWonMenu.WindowSize, Offset = LevelWonMenu.WindowOffset, Children = [titleLabel, stars] });
        IntroElement = new Element("Panel_win_levelCompelete") { Active = false, Components = [new WinIntroPlayer(this)] };
    }

    /// <summary>The level manager activates this element after a win. While it is active, the stars are shown alone, without the result window.</summary>
    public Element IntroElement { get; }

    private void PlayIntro()
    {
        Active = true;
        SetStarRiseProgress(0);
        titleLabel.Text = $"{LevelTitle.GetTitle(LevelManager.THIS)} را بردی!";
        titleLabel.Active = true;
        titleLabel.Scale = Vector2.Zero;
        World.Current.Tweens.Start(0.4f, progress => titleLabel.Scale = new Vector2(progress), this).WithEase(Easings.OutBack).WithDelay(0.3f);
    }

    private void MoveStarsUp()
    {
        titleLabel.Active = false;
        if (IsActiveInHierarchy) World.Current.Tweens.Start(StarRiseSeconds, SetStarRiseProgress, this).WithEase(Easings.OutCubic);
    }

    private void SetStarRiseProgress(float progress)
    {
        stars.Position = new Vector2(0, -IntroStarsOffsetY * (1 - progress));
        stars.Scale = new Vector2(float.Lerp(IntroStarsScale, 1, progress));
    }

    private sealed class WinIntroPlayer(WinCelebration celebration) : Component
    {
        protected override void OnEnabled()
        {
            celebration.PlayIntro();
            // Start the melody together with the flight of the stars: its closing note then sounds when the third star lands.
            Audio.Play("complete_2");
            RunCoroutine(celebration.stars.AnimateStarArrival(LevelManager.THIS.stars));
        }

        protected override void OnDisabled() => celebration.MoveStarsUp();
    }
}
