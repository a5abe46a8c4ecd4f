using System.Globalization;

namespace Tarnvik.Common;

/// <summary>A badge that shows how many things are waiting for the player. It hops every few seconds.</summary>
public sealed class NotificationBadge : Image
{
    /// <summary>Assign this to <see cref="Count"/> to show an exclamation mark instead of a number.</summary>
    public const int SpecialCountForExclamationMark = -1;

    /// <summary>
    /// Assign this to <see cref="Count"/> to show a green badge with a 1. Green badges are for tips, for example that the player can ask for hearts.
    /// </summary>
    public const int SpecialCountForGreenBadge = -2;

    private static readonly TextStyle redBadgeTextStyle = TextStyles.CounterNumber with { FontSize = 22, OutlineColor = Palette.OutlineOnRed };
    private static readonly TextStyle greenBadgeTextStyle = redBadgeTextStyle with { OutlineColor = Palette.OutlineOnGreen };

    private readonly Label text = new("count", "", redBadgeTextStyle) { Offset = (0, -2) };

    public NotificationBadge() : base("badge", Skin.RedBadge.SpriteName)
    {
        Active = false;
        IsTouchable = false;
        ScalesBordersWithHeight = true;
        Size = (38, 40);
        Add(text);
        Add(new HopAnimation());
    }

    /// <summary>The number on the badge. 0 hides the badge.</summary>
    public int Count
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Active = value != 0;
            text.Text = value == SpecialCountForExclamationMark ? "!" : Math.Clamp(value, 1, 99).ToString(CultureInfo.InvariantCulture);
            text.Style = value == SpecialCountForGreenBadge ? greenBadgeTextStyle : redBadgeTextStyle;
            Sprite = World.Current.Assets.GetSprite((value == SpecialCountForGreenBadge ? Skin.GreenBadge : Skin.RedBadge).SpriteName);
            Size = (value > 9 ? 46 : 38, 40);
        }
    }

    private sealed class HopAnimation : Component, IUpdate
    {
        private const float SecondsBetweenHops = 4, HopSeconds = 0.4f, Height = 9;

        public void Update()
        {
            var time = (float)(World.Current.Clock.RealTime % SecondsBetweenHops);
            Object.Position = new Vector2(0, time < HopSeconds ? Height * MathF.Sin(time / HopSeconds * MathF.PI) : 0);
        }
    }
}
