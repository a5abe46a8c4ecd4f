namespace Tarnvik.LevelUi;

/// <summary>Light, paper and the stars of a win. They come alone and stay behind the window that follows.</summary>
internal sealed class WonStage : Element
{
    /// <summary>The stars stand this far above the upper edge of the window.</summary>
    private const float Above = 96;

    private readonly WonStars stars = new("stars") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, -Above) };

    public WonStage(LevelManager manager) : base("WonStage")
    {
        (Active, Anchor) = (false, Anchor.Stretch);
        Add(new Cover("ground", Color.Hex("#1E0A4A").WithAlpha(0.6f)));
        // The rays are far larger than the picture, so that their edge is never seen.
        Add(MenuParts.Rays((0, 260), 2600, Color.Hex("#FFE27A").WithAlpha(0.42f)));
        Add(new Confetti("confetti"));
        Add(new Element("place") { Size = WinMenu.Size, Offset = WinMenu.Shift, Children = [stars] });
        manager.Panel_win_levelCompelete = Opening = new Element("Panel_win_levelCompelete") { Active = false, Components = [new Show(this)] };
    }

    /// <summary>The controller switches it on for the moment that belongs to the stars.</summary>
    public Element Opening { get; }

    private sealed class Show(WonStage stage) : Component
    {
        protected override void OnEnabled()
        {
            stage.Active = true;
            Run(stage.stars.FlyIn(LevelManager.THIS.stars));
        }
    }
}
