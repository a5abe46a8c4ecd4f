namespace Tarnvik.Engine;

/// <summary>A switch with one sprite for on and another for off.</summary>
public sealed class Toggle : Image, IPressHandler
{
    private readonly Sprite onSprite;
    private readonly Sprite offSprite;
    private bool isOn;

    public Toggle(string name, string on, string off) : base(name, on)
    {
        this.onSprite = Sprite!;
        this.offSprite = World.Current.Assets.Sprite(off);
        BlocksTouches = true;
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            SafeCall.RunAll(Changed, value);
        }
    }

    /// <summary>Called with the new state, whether the player or code changed it.</summary>
    public List<Action<bool>> Changed { get; } = [];

    private protected override Sprite CurrentSprite => isOn ? onSprite : offSprite;

    public void Press()
    {
        if (IsUsable) IsOn = !isOn;
    }

    void IPressHandler.Click(Touch touch) => Press();
}
