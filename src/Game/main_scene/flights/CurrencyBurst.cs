using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// A handful of coins, gems or hearts that pop up in the middle of the page and fly to their counter, once from each
/// activation on.
/// </summary>
public sealed class CurrencyBurst : Element
{
    private const float Pop = 0.4f, Rest = 0.35f, Flight = 0.55f, Apart = 0.45f, Side = 62;

    /// <summary>When the first lands.</summary>
    private const float Lands = Pop + Rest + Flight;

    private readonly Sprite picture;
    private readonly int count;
    private readonly string goal, sound;
    private readonly Label amount;
    private Point end;
    private float time;

    /// <param name="goal">Tag of the counter.</param>
    public CurrencyBurst(string name, string picture, int count, string goal, string sound) : base(name)
    {
        this.picture = World.Current.Assets.Sprite(picture);
        this.count = count;
        this.goal = goal;
        this.sound = sound;
        Active = false;
        Touchable = false;
        Size = (0, 0);
        Anchor = Anchor.At(0.5f, 0.4f);
        Add(amount = new Label("txt_amount", "", Type.Amount with { Size = 72, Outline = 7 }));
        Add(new Playing(this));
    }

    /// <summary>How much it stands for.</summary>
    public int Amount
    {
        set => amount.Text = string.Create(CultureInfo.InvariantCulture, $"+{value}");
    }

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < count; i++)
        {
            // Neighbours follow each other, and all are there by the same time however many they are.
            var own = time - Apart * i / count;
            if (own <= 0 || own >= Lands) continue;
            var away = Out(i) * Eases.OutBack(MathF.Min(own / Pop, 1));
            var flown = Math.Clamp((own - Pop - Rest) / Flight, 0, 1);
            var place = Vector2.Lerp(away, end, flown * flown);
            var size = Side * MathF.Min(own / Pop + 0.3f, 1) * float.Lerp(1.15f, 0.9f, flown) / 2;
            painter.Sprite(picture, new SkiaSharp.SKRect(place.X - size, place.Y - size, place.X + size, place.Y + size), Color.White);
        }
    }

    /// <summary>Like the seeds of a sunflower: evenly, without a pattern.</summary>
    private Vector2 Out(int i)
    {
        var turn = i * 2.4f;
        var far = 60 + 170 * MathF.Sqrt((i + 0.5f) / count);
        return new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * far;
    }

    private sealed class Playing(CurrencyBurst burst) : Component, IUpdate
    {
        private const float Beat = 0.15f;

        private Element? counter;
        private int beats;

        protected override void OnEnabled()
        {
            burst.time = 0;
            beats = 0;
            counter = World.Current.Scenes.FindTag(burst.goal) as Element;
            burst.end = counter != null ? burst.FromScreen(counter.ScreenCentre) : (0, -500);
            Audio.Play("reward");
        }

        public void Update()
        {
            var before = burst.time;
            burst.time += World.Current.Clock.DeltaTime;
            if (before < Lands && burst.time >= Lands) Audio.Play(burst.sound);
            // Its icon swells for as long as they come in.
            if (burst.time >= Lands + beats * Beat && beats * Beat <= Apart)
            {
                beats++;
                counter.Live()?.Pulse(0.22f, Beat);
            }
            var life = Math.Clamp(burst.time / 0.25f, 0, 1);
            burst.amount.Scale = new Vector2(Eases.OutBack(life));
            burst.amount.Alpha = Math.Clamp((1.7f - burst.time) / 0.3f, 0, 1);
        }
    }
}
