using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// Runs its actions, in their order and within one frame, when it is clicked or pressed by code.
/// Gives way under the finger and springs back.
/// </summary>
public class Button : Panel, IPress
{
    private readonly Sprite? normal;
    private Tween? motion;
    private float pressed;

    public Button(string name, Look look, string text = "") : base(name, look)
    {
        Look = look;
        normal = Sprite;
        Label = new Label(text, look.Text) { Anchor = Anchor.Centre, Offset = (0, -look.Lift) };
        Add(Label);
    }

    /// <summary>A button that is only a picture.</summary>
    public Button(string name, string picture) : this(name, new Look(picture))
    {
    }

    public Look Look { get; }
    public Label Label { get; }

    public List<Action> Click { get; } = [];

    /// <summary>Told at each click, before its actions: for the game's click sound.</summary>
    public static Signal<Button> Clicked => ClickedSlot.Value;

    private static readonly WorldLocal<Signal<Button>> ClickedSlot = new(() => new Signal<Button>());

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    /// <summary>Runs the actions as a click does, if the button can be used now.</summary>
    public void Press()
    {
        if (!IsUsable) return;
        Clicked.Raise(this);
        foreach (var action in Click.ToArray())
        {
            try { action(); }
            catch (Exception error) { Log.Error(error); }
        }
    }

    protected internal override void Paint(Painter painter)
    {
        var usable = Interactable;
        Label.Alpha = usable ? 1 : 0.7f;
        Grey = !usable && Look.DisabledPicture == null;
        if (normal != null && Look.DisabledPicture is { } grey) Sprite = usable ? normal : World.Current.Assets.Sprite(grey);
        base.Paint(painter);
    }

    void IPress.Down(Touch touch)
    {
        if (IsUsable) Sink(1, 0.06f, Eases.OutQuad);
    }

    void IPress.Up(Touch touch) => Sink(0, 0.18f, Eases.OutBack);

    void IPress.Cancel() => Sink(0, 0.18f, Eases.OutBack);

    void IPress.Click(Touch touch) => Press();

    /// <summary>At 1 the button stands 4 lower and at 0.95 of its size.</summary>
    private void Sink(float to, float seconds, Ease ease)
    {
        if (to == 0 && pressed == 0 && motion is null or { Done: true }) return;
        motion?.Cancel();
        var from = pressed;
        motion = World.Current.Tweens.To(seconds, t =>
        {
            var before = Depth(pressed);
            pressed = float.Lerp(from, to, t);
            // In proportion to the size that others give it, as buttons may breathe meanwhile.
            Scale *= Depth(pressed) / before;
            Position += new Vector2(0, -4 * (pressed - (1 - before) / 0.05f));
        }, this).With(ease).InRealTime();
    }

    private static float Depth(float pressed) => 1 - 0.05f * pressed;
}
