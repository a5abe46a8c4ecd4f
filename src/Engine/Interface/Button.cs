using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// Runs its actions, in their order and within one frame, when it is clicked or pressed by code.
/// Gives way under the finger and springs back.
/// </summary>
public class Button : Panel, IPressHandler
{
    private static readonly WorldLocal<Signal<Button>> anyClicked = new(() => new Signal<Button>());

    private static readonly Color disabledOutline = Color.Hex("#5A5F73");

    /// <summary>How much farther it reaches while it is held down.</summary>
    private const float HeldHitMargin = 10;

    private readonly Sprite? disabledSprite;
    private Tween? pressAnimation;
    private float pressDepth;
    private bool isHeld;
    private bool looksEnabled = true;
    private TextStyle? enabledTextStyle;

    public Button(string name, PanelStyle look, string text = "") : base(name, look)
    {
        if (look.DisabledSpriteName != null) disabledSprite = World.Current.Assets.Sprite(look.DisabledSpriteName);
        Label = new Label(text, look.TextStyle) { Offset = (0, -look.ContentLift), IsDrawnAtOnce = true };
        Add(Label);
        if (look.IsPulsing) Add(new PulseAnimation());
    }

    /// <summary>A button that is only a picture.</summary>
    public Button(string name, string picture) : this(name, new PanelStyle(picture))
    {
    }

    /// <summary>Any button was clicked and its actions are about to run: for what all clicks have in common.</summary>
    public static Signal<Button> AnyClicked => anyClicked.Value;

    public Label Label { get; }

    public List<Action> Clicked { get; } = [];

    /// <summary>
    /// Sheets of what it opens, for all that has large ones. They are read while the finger is still down, so that the first picture
    /// needn't wait for them.
    /// </summary>
    public string[] SheetsToPreload { get; set; } = [];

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

    private protected override Sprite? CurrentSprite => Interactable ? Sprite : disabledSprite ?? Sprite;

    /// <summary>Runs the actions as a click does, if the button can be used now.</summary>
    public void Press()
    {
        if (!IsUsable) return;
        AnyClicked.Raise(this);
        SafeCall.RunAll(Clicked);
    }

    /// <summary>
    /// Where the button lies at rest: it must not give way from under a finger that presses its rim. Nor when it breathes, or stands in a
    /// window that is still settling.
    /// </summary>
    public override bool Contains(Point pixel)
    {
        var fromMiddle = Vector2.Abs(Vector2.Transform(ToLocal(pixel), PressTransform) - Middle);
        var farther = isHeld ? HeldHitMargin : 0;
        return fromMiddle.X < Width / 2 + farther && fromMiddle.Y < Height / 2 + farther;
    }

    protected internal override void Paint(Painter painter)
    {
        if (looksEnabled != Interactable) UpdateEnabledLook();
        base.Paint(painter);
    }

    private protected override void OnActivityChanged()
    {
        base.OnActivityChanged();
        ShownSince = World.Current.Clock.RealTime;
    }

    private void UpdateEnabledLook()
    {
        looksEnabled = Interactable;
        // The outline has the colour of the button, which is gone now.
        if (!looksEnabled) Label.Style = (enabledTextStyle = Label.Style) with { OutlineColor = disabledOutline };
        else if (enabledTextStyle != null) Label.Style = enabledTextStyle;
        IsGrey = !looksEnabled && disabledSprite == null;
        foreach (var child in Children)
        {
            if (child is Label label) label.Alpha = looksEnabled ? 1 : 0.7f;
            if (child is Image icon) (icon.IsGrey, icon.Alpha) = (!looksEnabled, looksEnabled ? 1 : 0.5f);
        }
    }

    void IPressHandler.Down(Touch touch)
    {
        if (!IsUsable) return;
        World.Current.Assets.PreloadSheets(SheetsToPreload);
        isHeld = true;
        AnimatePressDepth(1, 0.06f, Eases.OutQuad);
    }

    void IPressHandler.Up(Touch touch) => SpringBack();

    void IPressHandler.Cancel() => SpringBack();

    void IPressHandler.Click(Touch touch) => Press();

    /// <summary>Swells for a moment: it was pressed before it can have been seen.</summary>
    internal void PulseOnce()
    {
        if (!IsUsable) return;
        AnimatePressDepth(-2, 0.1f, Eases.OutQuad);
        pressAnimation!.Then(SpringBack);
    }

    private void SpringBack()
    {
        isHeld = false;
        if (pressDepth != 0 || pressAnimation is { Done: false }) AnimatePressDepth(0, 0.18f, Eases.OutBack);
    }

    private void AnimatePressDepth(float to, float seconds, Ease ease)
    {
        pressAnimation?.Cancel();
        var from = pressDepth;
        pressAnimation = World.Current.Tweens.Start(seconds, t =>
        {
            pressDepth = float.Lerp(from, to, t);
            InvalidateWorldMatrix();
        }, this).WithEase(ease).InRealTime();
    }

    /// <summary>Fully pressed, the button stands 4 lower and at 0.95 of its size, whatever else moves it.</summary>
    private Matrix3x2 PressTransform => Matrix3x2.CreateScale(1 - 0.05f * pressDepth, Middle) * Matrix3x2.CreateTranslation(0, -4 * pressDepth);

    private protected override Matrix3x2 ComputeWorldMatrix()
    {
        var usual = base.ComputeWorldMatrix();
        return pressDepth == 0 ? usual : PressTransform * usual;
    }
}
