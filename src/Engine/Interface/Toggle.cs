/*
 * Shows one of two sprites depending on its state, and flips that state on a click while it is
 * usable. Code can also set IsOn directly, which skips the usability check but runs the same
 * handlers.
 */
namespace Tarnvik.Engine;

public sealed class Toggle : Image, IPressHandler
{
    private readonly Sprite onSprite;
    private readonly Sprite offSprite;
    private bool isOn;

    public Toggle(string name, string onSpriteName, string offSpriteName) : base(name, onSpriteName)
    {
        this.onSprite = Sprite!;
        this.offSprite = World.Current.Assets.GetSprite(offSpriteName);
        BlocksTouches = true;
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            // Stored before the handlers run, so that they read the new state from IsOn.
            isOn = value;
            SafeCall.RunAll(OnChanged, value);
        }
    }

    /// <summary>Called after every change, whether made by the player or by code. The argument is the new state.</summary>
    public List<Action<bool>> OnChanged { get; } = [];

    private protected override Sprite CurrentSprite => isOn ? onSprite : offSprite;

    public void SwitchIfUsable()
    {
        if (IsUsable) IsOn = !isOn;
    }

    void IPressHandler.Click(Touch touch) => SwitchIfUsable();
}
