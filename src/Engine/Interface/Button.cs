using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>A button that runs its <see cref="OnClicked"/> actions in order when the player clicks it or when code presses it.</summary>
public class Button : Panel, IPressHandler
{
    private static readonly PerWorldValue<Signal<Button>> anyClicked = new(() => new Signal<Button>());

    private static readonly Color disabledOutlineColor = Color.FromHex("#5A5F73");

    /// <summary>A release still counts as a click if the pointer has left the held button by less than this distance.</summary>
    private const float HitMarginWhileHeld = 10;

    private readonly Sprite? disabledSprite;
    private Tween? pressAnimation;
    private float pressDepth;
    private bool isHeld;
    private bool isDrawnEnabled = true;
    private TextStyle? enabledTextStyle;

    public Button(string name, PanelStyle panelStyle, string text = "") : base(name, panelStyle)
    {
        if (panelStyle.DisabledSpriteName != null) disabledSprite = World.Current.Assets.GetSprite(panelStyle.DisabledSpriteName);
        Label = new Label(text, panelStyle.TextStyle) { Offset = (0, -panelStyle.TextUpwardOffset), IsNeverDelayed = true };
        Add(Label);
        if (panelStyle.IsPulsing) Add(new PulseAnimation());
    }

    /// <summary>Creates a button that shows only an image, without text.</summary>
    public Button(string name, string spriteName) : this(name, new PanelStyle(spriteName))
    {
    }

    /// <summary>Raised when any button is clicked, before the button's own actions run. Used to play the click sound, for example.</summary>
    public static Signal<Button> AnyClicked => anyClicked.Value;

    public Label Label { get; }

    public List<Action> OnClicked { get; } = [];

    /// <summary>Large sprite sheets for the window or view that the button opens. Loading starts at the press, before the click.</summary>
    public string[] SpriteSheetsToPreload { get; set; } = [];

    /// <summary>
    /// True if the button spends money or items. It then ignores accidental presses: the second half of a double click, or a press just after the button has
    /// appeared.
    /// </summary>
    public bool HasCost { get; set; }

    /// <summary>True if a second click would undo the first or do something different. The second click of a double click is then ignored.</summary>
    public bool IsToggleButton { get; set; }

    /// <summary>When the button last appeared, in seconds of real time.</summary>
    internal double LastShownTime { get; private set; }

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private protected override Sprite? CurrentSprite => IsInteractable ? Sprite : disabledSprite ?? Sprite;

    public void ClickIfUsable()
    {
        if (!IsUsable) return;
        AnyClicked.Raise(this);
        SafeCall.RunAll(OnClicked);
    }

    /// <summary>
    /// Checks whether a point is inside the button at its normal size. The button shrinks while it is pressed, so the pointer could otherwise end up outside.
    /// </summary>
    public override bool Contains(Point pixel)
    {
        var centreDistance = Vector2.Abs(Vector2.Transform(WorldToLocal(pixel), PressTransform) - CentreFromPivot);
        // While the button is held, allow a margin: pulsing or a window animation may move the button's edge away from the pointer.
        var margin = isHeld ? HitMarginWhileHeld : 0;
        return centreDistance.X < Width / 2 + margin && centreDistance.Y < Height / 2 + margin;
    }

    protected internal override void Paint(Painter painter)
    {
        if (isDrawnEnabled != IsInteractable) UpdateEnabledAppearance();
        base.Paint(painter);
    }

    private protected override void OnActiveStateChanged()
    {
        base.OnActiveStateChanged();
        LastShownTime = World.Current.Clock.RealTime;
    }

    private void UpdateEnabledAppearance()
    {
        isDrawnEnabled = IsInteractable;
        // A disabled button is grey, so the outline of its text must be grey, too.
        if (!isDrawnEnabled) Label.Style = (enabledTextStyle = Label.Style) with { OutlineColor = disabledOutlineColor };
        else if (enabledTextStyle != null) Label.Style = enabledTextStyle;
        IsGrey = !isDrawnEnabled && disabledSprite == null;
        foreach (var child in Children)
        {
            if (child is Label label) label.Alpha = isDrawnEnabled ? 1 : 0.7f;
            if (child is Image icon) (icon.IsGrey, icon.Alpha) = (!isDrawnEnabled, isDrawnEnabled ? 1 : 0.5f);
        }
    }

    void IPressHandler.Down(Touch touch)
    {
        if (!IsUsable) return;
        World.Current.Assets.PreloadSpriteSheets(SpriteSheetsToPreload);
        isHeld = true;
        AnimatePressDepth(1, 0.06f, Easings.OutQuad);
    }

    void IPressHandler.Up(Touch touch) => AnimateRelease();

    void IPressHandler.Cancel() => AnimateRelease();

    void IPressHandler.Click(Touch touch) => ClickIfUsable();

    /// <summary>Makes the button grow for a moment. Called when a press was ignored because the button had only just appeared.</summary>
    internal void PulseOnce()
    {
        if (!IsUsable) return;
        AnimatePressDepth(-2, 0.1f, Easings.OutQuad);
        pressAnimation!.OnCompleted(AnimateRelease);
    }

    private void AnimateRelease()
    {
        isHeld = false;
        if (pressDepth != 0 || pressAnimation is { IsDone: false }) AnimatePressDepth(0, 0.18f, Easings.OutBack);
    }

    private void AnimatePressDepth(float targetDepth, float seconds, Ease ease)
    {
        pressAnimation?.Cancel();
        var startDepth = pressDepth;
        // The tween has no owner. Otherwise, a click handler that calls CancelTweens for the button would leave the button pressed.
        pressAnimation = World.Current.Tweens.Start(seconds, t =>
        {
            pressDepth = float.Lerp(startDepth, targetDepth, t);
            InvalidateWorldMatrix();
        }).WithEase(ease).UseRealTime();
    }

    /// <summary>
    /// Moves and shrinks the button while it is pressed, in addition to its other animations. A fully pressed button is 4 units lower and 5 % smaller.
    /// </summary>
    private Matrix3x2 PressTransform => Matrix3x2.CreateScale(1 - 0.05f * pressDepth, CentreFromPivot) * Matrix3x2.CreateTranslation(0, -4 * pressDepth);

    private protected override Matrix3x2 ComputeWorldMatrix()
    {
        var baseMatrix = base.ComputeWorldMatrix();
        return pressDepth == 0 ? baseMatrix : PressTransform * baseMatrix;
    }
}
