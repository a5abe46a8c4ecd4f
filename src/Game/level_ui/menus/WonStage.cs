using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Light, paper and the stars of a win. The stars come alone, in the middle of the picture, and make room for the window
/// that follows.
/// </summary>
internal sealed class WonStage : Element
{
    /// <summary>The stars stand this far above the upper edge of the window.</summary>
    private const float Above = 96;

    /// <summary>How much lower and larger they are while they are alone.</summary>
    private const float Lower = 300, Larger = 1.12f;

    private const float Rise = 0.4f;

    private readonly WonStars stars = new("stars") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, -Above) };
    private readonly Label words = new("words", "", Type.Amount with { Size = 66, Outline = 7, Drop = 4 })
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, Lower + 110), Size = (680, 120), Active = false,
    };

    public WonStage() : base("WonStage")
    {
        Active = false;
        Anchor = Anchor.Stretch;
        Add(new Cover("ground", Palette.Night.WithAlpha(0.6f)) { Components = [new Dusk()] });
        // The rays are far larger than the picture, so that their edge is never seen.
        Add(MenuParts.Rays((0, 260), 2600, Palette.Gold.WithAlpha(0.42f)));
        Add(new Confetti("confetti"));
        Add(new Element("place") { Size = WinMenu.Size, Offset = WinMenu.Shift, Children = [words, stars] });
        Opening = new Element("Panel_win_levelCompelete") { Active = false, Components = [new Show(this)] };
    }

    /// <summary>The controller switches it on for the moment that belongs to the stars.</summary>
    public Element Opening { get; }

    private void ComeAlone()
    {
        Active = true;
        Lift(0);
        words.Text = $"{LevelTitle.Of(LevelManager.THIS)} را بردی!";
        words.Active = true;
        words.Scale = Vector2.Zero;
        World.Current.Tweens.To(0.4f, share => words.Scale = new Vector2(share), this).With(Eases.OutBack).After(0.3f);
    }

    private void MakeRoom()
    {
        words.Active = false;
        if (ActiveInHierarchy) World.Current.Tweens.To(Rise, Lift, this).With(Eases.OutCubic);
    }

    private void Lift(float share)
    {
        stars.Position = new Vector2(0, -Lower * (1 - share));
        stars.Scale = new Vector2(float.Lerp(Larger, 1, share));
    }

    private sealed class Show(WonStage stage) : Component
    {
        protected override void OnEnabled()
        {
            stage.ComeAlone();
            // It comes home as the third star lands.
            Audio.Play("complete_2");
            Run(stage.stars.FlyIn(LevelManager.THIS.stars));
        }

        protected override void OnDisabled() => stage.MakeRoom();
    }
}
