using static Tarnvik.Minigames.BrenmarPuzzleTrio.TrioUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The middle of a puzzle's page. It shows snapshots of the run and asks the service for every change.</summary>
internal abstract class PuzzleBoard(string name, PuzzleTrioView view) : Element(name)
{
    /// <summary>Something moves that must not be disturbed.</summary>
    public virtual bool IsAnimating => false;

    /// <summary>The board has yet to show how it came to the result.</summary>
    public virtual bool DelaysResult => false;

    protected PuzzleTrioView View => view;

    public abstract void Show(RunState run);

    /// <summary>Hears every answer of the service, after the run that it led to was shown. The run is then shown again.</summary>
    public abstract void HandleFeedback(OperationResult result);

    /// <summary>Another stage begins.</summary>
    public virtual void Reset()
    {
    }

    public virtual void Advance(float seconds)
    {
    }

    protected Element Mascot(string picture, string speech)
    {
        var figure = Picture(picture, 25, 300, 255, 228);
        var bubble = Panel("Bubble", Skin.Bubble, 0, 0, 550, 190);
        figure.Add(new TrioIdleMotion(view));
        // Its tail must point to the left.
        bubble.Scale = new(-1, 1);
        return new Element("Mascot").With(
            figure,
            new Element("Speech").WithBounds(295, 328, 550, 155).With(bubble, Label(speech, 33, TextStyles.Body, 20, 5, 510, 145)));
    }

    private sealed class TrioIdleMotion(PuzzleTrioView view) : Component, IUpdate
    {
        public void Update() => Object.Position = new(0, view.MotionAllowed ? 3 * (float)Math.Sin(1.7 * World.Current.Clock.RealTime) : 0);
    }
}
