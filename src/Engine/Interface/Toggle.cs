namespace Tarnvik.Engine;

/// <summary>A switch: one picture while it is on, another while it is off.</summary>
public sealed class Toggle : Image, IPress
{
    private readonly Sprite on;
    private readonly Sprite off;
    private bool isOn;
    private ToggleGroup? group;

    public Toggle(string name, string on, string off, bool isOn = false) : base(name, on)
    {
        this.on = Sprite!;
        this.off = World.Current.Assets.Sprite(off);
        this.isOn = isOn;
        IsTarget = true;
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            if (value && group != null) group.Choose(this);
            Guard.RunAll(Changed, value);
        }
    }

    /// <summary>Hears the new state, whoever changed it.</summary>
    public List<Action<bool>> Changed { get; } = [];

    /// <summary>Of a group only one is on.</summary>
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Members.Remove(this);
            group = value;
            group?.Members.Add(this);
        }
    }

    private protected override Sprite Shown => isOn ? on : off;

    public void Press()
    {
        if (IsUsable && !(isOn && group != null)) IsOn = !isOn;
    }

    void IPress.Click(Touch touch) => Press();
}

public sealed class ToggleGroup
{
    internal List<Toggle> Members { get; } = [];

    /// <summary>The one that is on.</summary>
    public Toggle? Chosen => Members.Find(one => one.IsOn);

    internal void Choose(Toggle chosen)
    {
        foreach (var one in Members)
        {
            if (one != chosen) one.IsOn = false;
        }
    }
}
