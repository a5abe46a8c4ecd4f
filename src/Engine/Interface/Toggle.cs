namespace Tarnvik.Engine;

/// <summary>A switch: one picture while it is on, another while it is off.</summary>
public sealed class Toggle : Image, IPress
{
    private readonly Sprite on;
    private readonly Sprite off;
    private bool isOn;

    public Toggle(string name, string on, string off) : base(name, on)
    {
        this.on = Sprite!;
        this.off = World.Current.Assets.Sprite(off);
        IsTarget = true;
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            Guard.RunAll(Changed, value);
        }
    }

    /// <summary>Hears the new state, whoever changed it.</summary>
    public List<Action<bool>> Changed { get; } = [];

    private protected override Sprite Shown => isOn ? on : off;

    public void Press()
    {
        if (IsUsable) IsOn = !isOn;
    }

    void IPress.Click(Touch touch) => Press();
}
