using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Runs its <see cref="Clicked"/> actions in order when it is clicked or pressed by code. Looks pressed while it is held.</summary>
public class Button : Panel, IPressHandler
{
    private static readonly WorldLocal<Signal<Button>> anyClicked = new(() => new Signal<Button>());

    private static readonly Color disabledOutline = Color.Hex("#5A5F73");

    /// <summary>While the button is held, the pointer may leave it by this distance and still click it.</summary>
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

    /// <summary>A button that is a single image, without text.</summary>
    public Button(string name, string picture) : this(name, new PanelStyle(picture))
    {
    }

    /// <summary>Raised when any button is clicked, before its own actions run. For example, to play the click sound.</summary>
    public static Signal<Button> AnyClicked => anyClicked.Value;

    public Label Label { get; }

    public List<Action> Clicked { get; } = [];

    /// <summary>
    /// Large sprite sheets that are needed by what the button opens. They start loading while the button is still held down,
    /// so that they are ready sooner after the click.
    /// </summary>
    public string[] SheetsToPreload { get; set; } = [];

    /// <summary>
    /// The button spends money or something else that the player owns. To prevent accidents, it ignores presses just after it has appeared,
    /// and the second half of a double click even if that is slow.
    /// </summary>
    public bool TakesMoney { get; set; }

    /// <summary>
    /// Pressing the button again undoes the first press or does something else. So a double click counts as one press, as on a <see cref="Toggle"/>.
    /// If something else was just pressed at the same place, the button reacts only after it has been visible for a moment.
    /// </summary>
    public bool IsSwitch { get; set; }

    /// <summary>When the button last appeared, in seconds of real time.</summary>
    internal double ShownSince { get; private set; }

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private protected override Sprite? CurrentSprite => Interactable ? Sprite : disabledSprite ?? Sprite;

    /// <summary>Does the same as a click. Does nothing if the button can't be used now.</summary>
    public void Press()
    {
        if (!IsUsable) return;
        AnyClicked.Raise(this);
        SafeCall.RunAll(Clicked);
    }

    /// <summary>
    /// The hit area is that of the unpressed button. Otherwise, a press near the edge would end outside, as the button shrinks.
    /// While the button is held, a margin is added, because pulsing and window animations move its edges, too.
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
        // The text outline matches the colour of the button, which is grey now.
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

    /// <summary>Grows for a moment. Shown when a press was ignored because the button had only just appeared.</summary>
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

    /// <summary>Fully pressed, the button is 4 units lower and 5 % smaller, in addition to its other animations.</summary>
    private Matrix3x2 PressTransform => Matrix3x2.CreateScale(1 - 0.05f * pressDepth, Middle) * Matrix3x2.CreateTranslation(0, -4 * pressDepth);

    private protected override Matrix3x2 ComputeWorldMatrix()
    {
        var usual = base.ComputeWorldMatrix();
        return pressDepth == 0 ? usual : PressTransform * usual;
    }
}
