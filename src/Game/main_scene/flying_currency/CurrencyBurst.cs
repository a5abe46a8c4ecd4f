namespace Tarnvik.MainPage;

/// <summary>
/// Coins, gems or hearts that pop up in the middle of the main page and then fly to their counter. The animation is played each time this element is activated.
/// </summary>
public sealed class CurrencyBurst : Element
{
    private const float PopInSeconds = 0.4f, PauseSeconds = 0.35f, FlightSeconds = 0.55f, LaunchPeriodSeconds = 0.45f, IconSize = 62;

    private const float FirstIconArrivalSeconds = PopInSeconds + PauseSeconds + FlightSeconds;

    private readonly Sprite sprite;
    private readonly int flyingIconCount;
    private readonly string counterIconTag, arrivalSoundName;
    private readonly Label amountLabel;
    private Point counterIconPosition;
    private float elapsedSeconds;

    /// <param name="counterTag">The tag of the icon to which the coins, gems or hearts fly, for example the coin counter's icon.</param>
    public CurrencyBurst(string name, string spriteName, int iconCount, string counterTag, string arrivalSoundName) : base(name)
    {
        this.sprite = World.Current.Assets.GetSprite(spriteName);
        this.flyingIconCount = iconCount;
        this.counterIconTag = counterTag;
        this.arrivalSoundName = arrivalSoundName;
        Active = false;
        IsTouchable = false;
        Size = (0, 0);
        Anchor = Anchor.At(0.5f, 0.4f);
        Add(amountLabel = new Label("txt_amount", "", TextStyles.LargeAmount with { FontSize = 72, OutlineWidth = 7 }));
        Add(new CurrencyBurstAnimation(this));
    }

    /// <summary>The number that is shown as text. The number of flying icons can be different.</summary>
    public int ShownAmount
    {
        set => amountLabel.Text = $"+{NumberAndTimeFormat.FormatThousands(value)}";
    }

    protected override void Paint(Painter painter)
    {
        for (var iconIndex = 0; iconIndex < flyingIconCount; iconIndex++)
        {
            // Spread the launches over a fixed period, however many icons there are.
            var iconSeconds = elapsedSeconds - LaunchPeriodSeconds * iconIndex / flyingIconCount;
            if (iconSeconds <= 0 || iconSeconds >= FirstIconArrivalSeconds) continue;
            var spreadOffset = GetSpreadOffset(iconIndex) * Easings.OutBack(MathF.Min(iconSeconds / PopInSeconds, 1));
            var flightProgress = Math.Clamp((iconSeconds - PopInSeconds - PauseSeconds) / FlightSeconds, 0, 1);
            var iconPosition = Vector2.Lerp(spreadOffset, counterIconPosition, flightProgress * flightProgress);
            var size = IconSize * MathF.Min(iconSeconds / PopInSeconds + 0.3f, 1) * float.Lerp(1.15f, 0.9f, flightProgress) / 2;
            painter.DrawSprite(sprite, new SkiaSharp.SKRect(iconPosition.X - size, iconPosition.Y - size, iconPosition.X + size, iconPosition.Y + size),
                Color.White);
        }
    }

    /// <summary>Distributes the icons like the seeds of a sunflower: evenly, but without a visible pattern.</summary>
    private Vector2 GetSpreadOffset(int iconIndex)
    {
        var angle = iconIndex * 2.4f;
        var distance = 60 + 170 * MathF.Sqrt((iconIndex + 0.5f) / flyingIconCount);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * distance;
    }

    private sealed class CurrencyBurstAnimation(CurrencyBurst burst) : Component, IUpdate
    {
        private const float CounterIconPulseSeconds = 0.15f;

        private Element? counterIcon;
        private int counterIconPulseCount;

        protected override void OnEnabled()
        {
            burst.elapsedSeconds = 0;
            burst.amountLabel.Scale = Vector2.Zero;
            counterIconPulseCount = 0;
            counterIcon = World.Current.Scenes.FindObjectByTag(burst.counterIconTag) as Element;
            burst.counterIconPosition = counterIcon != null ? burst.FromScreen(counterIcon.ScreenCentre) : (0, -500);
            Audio.Play("reward");
        }

        public void Update()
        {
            var previousSeconds = burst.elapsedSeconds;
            burst.elapsedSeconds += World.Current.Clock.DeltaTime;
            if (previousSeconds < FirstIconArrivalSeconds && burst.elapsedSeconds >= FirstIconArrivalSeconds) Audio.Play(burst.arrivalSoundName);
            // Pulse the counter's icon repeatedly while coins, gems or hearts are arriving there.
            if (burst.elapsedSeconds >= FirstIconArrivalSeconds + counterIconPulseCount * CounterIconPulseSeconds
                && counterIconPulseCount * CounterIconPulseSeconds <= LaunchPeriodSeconds)
            {
                counterIconPulseCount++;
                counterIcon.NullIfDestroyed()?.Pulse(0.22f, CounterIconPulseSeconds);
            }
            var labelProgress = Math.Clamp(burst.elapsedSeconds / 0.25f, 0, 1);
            burst.amountLabel.Scale = new Vector2(Easings.OutBack(labelProgress));
            burst.amountLabel.Alpha = Math.Clamp((1.7f - burst.elapsedSeconds) / 0.3f, 0, 1);
        }
    }
}
