using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// A handful of coins, gems or hearts that pop up in the middle of the page and fly to their counter, once from each
/// activation on.
/// </summary>
public sealed class CurrencyBurst : Element
{
    private const float PopSeconds = 0.4f, PauseSeconds = 0.35f, FlightSeconds = 0.55f, LaunchSpreadSeconds = 0.45f, IconSize = 62;

    /// <summary>When the first lands.</summary>
    private const float FirstLandingSeconds = PopSeconds + PauseSeconds + FlightSeconds;

    private readonly Sprite sprite;
    private readonly int iconCount;
    private readonly string counterTag, landingSound;
    private readonly Label amountLabel;
    private Point targetPosition;
    private float elapsedSeconds;

    /// <param name="goal">Tag of the counter.</param>
    public CurrencyBurst(string name, string picture, int count, string goal, string sound) : base(name)
    {
        this.sprite = World.Current.Assets.Sprite(picture);
        this.iconCount = count;
        this.counterTag = goal;
        this.landingSound = sound;
        Active = false;
        Touchable = false;
        Size = (0, 0);
        Anchor = Anchor.At(0.5f, 0.4f);
        Add(amountLabel = new Label("txt_amount", "", TextStyles.Amount with { Size = 72, Outline = 7 }));
        Add(new Playback(this));
    }

    /// <summary>How much it stands for.</summary>
    public int Amount
    {
        set => amountLabel.Text = string.Create(CultureInfo.InvariantCulture, $"+{value}");
    }

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < iconCount; i++)
        {
            // Neighbours follow each other, and all are there by the same time however many they are.
            var own = elapsedSeconds - LaunchSpreadSeconds * i / iconCount;
            if (own <= 0 || own >= FirstLandingSeconds) continue;
            var away = SpreadOffset(i) * Eases.OutBack(MathF.Min(own / PopSeconds, 1));
            var flown = Math.Clamp((own - PopSeconds - PauseSeconds) / FlightSeconds, 0, 1);
            var place = Vector2.Lerp(away, targetPosition, flown * flown);
            var size = IconSize * MathF.Min(own / PopSeconds + 0.3f, 1) * float.Lerp(1.15f, 0.9f, flown) / 2;
            painter.Sprite(sprite, new SkiaSharp.SKRect(place.X - size, place.Y - size, place.X + size, place.Y + size), Color.White);
        }
    }

    /// <summary>Like the seeds of a sunflower: evenly, without a pattern.</summary>
    private Vector2 SpreadOffset(int i)
    {
        var turn = i * 2.4f;
        var far = 60 + 170 * MathF.Sqrt((i + 0.5f) / iconCount);
        return new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * far;
    }

    private sealed class Playback(CurrencyBurst burst) : Component, IUpdate
    {
        private const float PulseSeconds = 0.15f;

        private Element? counterIcon;
        private int pulseCount;

        protected override void OnEnabled()
        {
            burst.elapsedSeconds = 0;
            pulseCount = 0;
            counterIcon = World.Current.Scenes.FindTag(burst.counterTag) as Element;
            burst.targetPosition = counterIcon != null ? burst.FromScreen(counterIcon.ScreenCentre) : (0, -500);
            Audio.Play("reward");
        }

        public void Update()
        {
            var before = burst.elapsedSeconds;
            burst.elapsedSeconds += World.Current.Clock.DeltaTime;
            if (before < FirstLandingSeconds && burst.elapsedSeconds >= FirstLandingSeconds) Audio.Play(burst.landingSound);
            // Its icon swells for as long as they come in.
            if (burst.elapsedSeconds >= FirstLandingSeconds + pulseCount * PulseSeconds && pulseCount * PulseSeconds <= LaunchSpreadSeconds)
            {
                pulseCount++;
                counterIcon.Live()?.Pulse(0.22f, PulseSeconds);
            }
            var life = Math.Clamp(burst.elapsedSeconds / 0.25f, 0, 1);
            burst.amountLabel.Scale = new Vector2(Eases.OutBack(life));
            burst.amountLabel.Alpha = Math.Clamp((1.7f - burst.elapsedSeconds) / 0.3f, 0, 1);
        }
    }
}
