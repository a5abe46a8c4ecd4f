using System.Globalization;

namespace Tarnvik.Common;

/// <summary>The red sign that something waits. It hops now and then.</summary>
public sealed class RedBadge : Image
{
    /// <summary>As a count: something waits that has no number.</summary>
    public const int Mark = -1;

    /// <summary>As a count: nothing waits, but there is one good thing to do. The badge is green.</summary>
    public const int Welcome = -2;

    private static readonly TextStyle onRed = Type.Counter with { Size = 22, OutlineColor = Palette.OnRed };
    private static readonly TextStyle onGreen = onRed with { OutlineColor = Palette.OnGreen };

    private readonly Label text = new("count", "", onRed) { Offset = (0, -2) };

    public RedBadge() : base("badge", Skin.RedBadge.Picture)
    {
        Active = false;
        Touchable = false;
        KeepsHeight = true;
        Size = (38, 40);
        Add(text);
        Add(new Hopping());
    }

    /// <summary>0 hides it.</summary>
    public int Count
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Active = value != 0;
            text.Text = value == Mark ? "!" : Math.Clamp(value, 1, 99).ToString(CultureInfo.InvariantCulture);
            text.Style = value == Welcome ? onGreen : onRed;
            Sprite = World.Current.Assets.Sprite((value == Welcome ? Skin.GreenBadge : Skin.RedBadge).Picture);
            Size = (value > 9 ? 46 : 38, 40);
        }
    }

    private sealed class Hopping : Component, IUpdate
    {
        private const float Every = 4, Length = 0.4f, Height = 9;

        public void Update()
        {
            var time = (float)(World.Current.Clock.RealTime % Every);
            Object.Position = new Vector2(0, time < Length ? Height * MathF.Sin(time / Length * MathF.PI) : 0);
        }
    }
}
