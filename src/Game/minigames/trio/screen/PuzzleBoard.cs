using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The middle of a puzzle's page. It shows snapshots of the run and asks the service for every change.</summary>
internal abstract class PuzzleBoard(string name, PuzzleTrioView view) : Element(name)
{
    /// <summary>Something moves that must not be disturbed.</summary>
    public virtual bool IsAnimating => false;

    /// <summary>The board has yet to show how it came to the result.</summary>
    public virtual bool ShouldDelayResult => false;

    protected PuzzleTrioView View => view;

    public abstract void Show(RunState run);

    /// <summary>Hears every answer of the service, after the run that it led to was shown. The run is then shown again.</summary>
    public abstract void HandleOperationResult(OperationResult result);

    /// <summary>Another stage begins.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Advance(float seconds)
    {
    }

    protected Element Mascot(string spriteName, string speech)
    {
        var mascotImage = Picture(spriteName, 25, 300, 255, 228);
        var bubble = Panel("Bubble", Skin.SpeechBubble, 0, 0, 550, 190);
        mascotImage.Add(new TrioIdleMotion(view));
        // Its tail must point to the left.
        bubble.Scale = new(-1, 1);
        return new Element("Mascot").WithChildren(
            mascotImage,
            new Element("Speech").WithBounds(295, 328, 550, 155).WithChildren(bubble, Label(speech, 33, TextStyles.BodyText, 20, 5, 510, 145)));
    }

    private sealed class TrioIdleMotion(PuzzleTrioView view) : Component, IUpdate
    {
        public void Update() => Object.Position = new(0, view.MotionAllowed ? 3 * (float)Math.Sin(1.7 * World.Current.Clock.RealTime) : 0);
    }
}
