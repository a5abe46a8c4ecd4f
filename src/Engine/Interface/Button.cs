using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// Runs its actions, in their order and within one frame, when it is clicked or pressed by code.
/// Gives way under the finger and springs back.
/// </summary>
public class Button : Panel, IPress
{
    private static readonly WorldLocal<Signal<Button>> clickedSlot = new(() => new Signal<Button>());

    private static readonly Color withoutUse = Color.Hex("#5A5F73");

    /// <summary>How much farther it reaches while it is held down.</summary>
    private const float Grip = 10;

    private readonly Sprite? disabled;
    private Tween? motion;
    private float depth;
    private bool held;
    private bool looksUsable = true;
    private TextStyle? usualText;

    public Button(string name, Look look, string text = "") : base(name, look)
    {
        if (look.DisabledPicture != null) disabled = World.Current.Assets.Sprite(look.DisabledPicture);
        Label = new Label(text, look.Text) { Offset = (0, -look.Lift), IsPrompt = true };
        Add(Label);
        if (look.Breathes) Add(new Breathing());
    }

    /// <summary>A button that is only a picture.</summary>
    public Button(string name, string picture) : this(name, new Look(picture))
    {
    }

    /// <summary>Any button was clicked and its actions are about to run: for what all clicks have in common.</summary>
    public static Signal<Button> Clicked => clickedSlot.Value;

    public Label Label { get; }

    public List<Action> Click { get; } = [];

    /// <summary>
    /// Sheets of what it opens, for all that has large ones. They are read while the finger is still down, so that the first picture
    /// needn't wait for them.
    /// </summary>
    public string[] Needs { get; set; } = [];

    /// <summary>
    /// Spends what the player owns. It counts no slow double click either, and wants to be seen first.
    /// </summary>
    public bool TakesMoney { get; set; }

    /// <summary>
    /// The next press takes back what this one does, or does something else. So only one half of a double click counts, as for a
    /// <see cref="Toggle"/>, and where something else was pressed last, it wants to be seen first.
    /// </summary>
    public bool IsSwitch { get; set; }

    /// <summary>In real time.</summary>
    internal double ShownSince { get; private set; }

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private protected override Sprite? Shown => Interactable ? Sprite : disabled ?? Sprite;

    /// <summary>Runs the actions as a click does, if the button can be used now.</summary>
    public void Press()
    {
        if (!IsUsable) return;
        Clicked.Raise(this);
        Guard.RunAll(Click);
    }

    /// <summary>
    /// Where the button lies at rest: it must not give way from under a finger that presses its rim. Nor when it breathes, or stands in a
    /// window that is still settling.
    /// </summary>
    public override bool Contains(Point pixel)
    {
        var fromMiddle = Vector2.Abs(Vector2.Transform(ToLocal(pixel), Sunk) - Middle);
        var farther = held ? Grip : 0;
        return fromMiddle.X < Width / 2 + farther && fromMiddle.Y < Height / 2 + farther;
    }

    protected internal override void Paint(Painter painter)
    {
        if (looksUsable != Interactable) ShowUse();
        base.Paint(painter);
    }

    private protected override void OnActivityChanged()
    {
        base.OnActivityChanged();
        ShownSince = World.Current.Clock.RealTime;
    }

    private void ShowUse()
    {
        looksUsable = Interactable;
        // The outline has the colour of the button, which is gone now.
        if (!looksUsable) Label.Style = (usualText = Label.Style) with { OutlineColor = withoutUse };
        else if (usualText != null) Label.Style = usualText;
        Grey = !looksUsable && disabled == null;
        foreach (var child in Children)
        {
            if (child is Label label) label.Alpha = looksUsable ? 1 : 0.7f;
            if (child is Image icon) (icon.Grey, icon.Alpha) = (!looksUsable, looksUsable ? 1 : 0.5f);
        }
    }

    void IPress.Down(Touch touch)
    {
        if (!IsUsable) return;
        World.Current.Assets.ReadAhead(Needs);
        held = true;
        Sink(1, 0.06f, Eases.OutQuad);
    }

    void IPress.Up(Touch touch) => Rise();

    void IPress.Cancel() => Rise();

    void IPress.Click(Touch touch) => Press();

    /// <summary>Swells for a moment: it was pressed before it can have been seen.</summary>
    internal void Beckon()
    {
        if (!IsUsable) return;
        Sink(-2, 0.1f, Eases.OutQuad);
        motion!.Then(Rise);
    }

    private void Rise()
    {
        held = false;
        if (depth != 0 || motion is { Done: false }) Sink(0, 0.18f, Eases.OutBack);
    }

    private void Sink(float to, float seconds, Ease ease)
    {
        motion?.Cancel();
        var from = depth;
        motion = World.Current.Tweens.To(seconds, t =>
        {
            depth = float.Lerp(from, to, t);
            Displace();
        }, this).With(ease).InRealTime();
    }

    /// <summary>Fully pressed, the button stands 4 lower and at 0.95 of its size, whatever else moves it.</summary>
    private Matrix3x2 Sunk => Matrix3x2.CreateScale(1 - 0.05f * depth, Middle) * Matrix3x2.CreateTranslation(0, -4 * depth);

    private protected override Matrix3x2 FindToWorld()
    {
        var usual = base.FindToWorld();
        return depth == 0 ? usual : Sunk * usual;
    }
}
