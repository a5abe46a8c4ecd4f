using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Base class for the boards of the three puzzles. A board only shows the puzzle's state, which <see cref="PuzzleTrioService"/> changes.</summary>
internal abstract class PuzzleBoard(string name, PuzzleTrioView view) : Element(name)
{
    /// <summary>True while an animation is running that the player must not interrupt.</summary>
    public virtual bool IsAnimating => false;

    /// <summary>True if the result must not be shown yet, because the last move is still being animated.</summary>
    public virtual bool ShouldDelayResultWindow => false;

    protected PuzzleTrioView View => view;

    public abstract void Show(RunState run);

    /// <summary>Called after each action, even a refused one, to start its sounds and animations. <see cref="Show"/> is called afterwards.</summary>
    public abstract void PlayActionEffects(OperationResult result);

    /// <summary>Called when a new stage begins. Boards on which the player can select something override this method to clear the selection.</summary>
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
        // Mirror the speech bubble, so that it points to the character on the left.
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
