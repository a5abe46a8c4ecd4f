namespace Tarnvik.Engine;

/// <summary>A picture. Without a size it is as large as its sprite.</summary>
public class Image : Element
{
    private Sprite? sprite;

    public Image(string name, Sprite? sprite = null) : base(name) => this.sprite = sprite;

    public Image(string name, string picture) : base(name) => sprite = World.Current.Assets.Sprite(picture);

    /// <summary>Null draws nothing.</summary>
    public Sprite? Sprite
    {
        get => sprite;
        set => Change(ref sprite, value);
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>Edges that keep their size when the picture is stretched; those of the sprite unless set.</summary>
    public Border? Border { get; set; }

    /// <summary>Another height scales the whole picture, borders too.</summary>
    public bool KeepsHeight { get; set; }

    /// <summary>As large as fits without changing the proportions.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>The visible share, 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    public FillFrom FillFrom { get; set; } = FillFrom.Right;

    /// <summary>Drawn without its colours.</summary>
    public bool Grey { get; set; }

    public override Point Natural(float width) => sprite?.Size ?? default(Point);
}

public enum FillFrom { Right, Left, Bottom, Top }

/// <summary>A stretching box that stops touches.</summary>
public class Panel : Image
{
    public Panel(string name, Look look) : base(name, look.Picture)
    {
        (Border, KeepsHeight) = (look.Border, look.KeepsHeight);
        IsTarget = true;
    }
}

/// <summary>One colour all over; clear ones still stop touches.</summary>
public class Cover : Element
{
    public Cover(string name, Color color) : base(name)
    {
        Color = color;
        Anchor = Anchor.Window;
        IsTarget = true;
    }

    public Color Color { get; set; }
}
