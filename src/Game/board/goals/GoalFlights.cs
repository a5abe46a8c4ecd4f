using SkiaSharp;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>
/// What has just counted for a goal flies home to the goal's icon. This is only there to be seen: the goal has counted
/// already, no turn waits for it, and a world without pictures doesn't make any.
/// </summary>
public sealed class GoalFlights : Renderer, IUpdate
{
    private const int Most = 48;
    private const float Duration = 0.5f, Apart = 0.045f, LongestWait = 0.22f, Shrinking = 0.16f, SizeAtHome = 0.62f;

    private struct Flight
    {
        public Sprite Sprite;
        public Vector2 From, Bend, Size;
        public TargetGUI Home;
        public TargetCounter? Goal;
        public double Birth, Start;
    }

    private static readonly WorldLocal<GoalFlights?> current = new();

    private readonly List<Flight> flights = new(Most);
    private double lastStart, lastChime;

    public override Matrix3x2 Place => Matrix3x2.Identity;

    public static void Begin(SpriteRenderer source, TargetCounter goal)
    {
        if (source.Sprite is not { Sheet: not null } sprite || MechanicTargetAnchor.Find(goal) is not { } home) return;
        Ready().Add(sprite, source.Object, home);
    }

    /// <summary>A board calls it before anything counts.</summary>
    public static GoalFlights Ready()
    {
        if (current.Value.Live() is { } living) return living;
        var fresh = new GoalFlights { Layer = Layers.Ui, Order = 15 };
        World.Current.Scenes.Add(new SceneObject("goal flights") { Components = [fresh] });
        return current.Value = fresh;
    }

    /// <summary>How many have counted for this widget's goal and are still in the air.</summary>
    public static int Underway(TargetGUI home)
    {
        if (current.Value.Live() is not { } all) return 0;
        var number = 0;
        foreach (var flight in all.flights)
        {
            if (flight.Home == home && flight.Goal == home.subTargetContainer) number++;
        }
        return number;
    }

    private void Add(Sprite sprite, SceneObject source, TargetGUI home)
    {
        if (flights.Count == Most) return;
        // What leaves at the same time goes one behind the other.
        var now = World.Current.Clock.Time;
        lastStart = Math.Max(now, Math.Min(lastStart + Apart, now + LongestWait));
        var random = World.Current.Decoration;
        flights.Add(new Flight
        {
            Sprite = sprite, From = source.WorldPosition, Size = sprite.WorldSize * source.WorldScale, Home = home, Birth = now, Start = lastStart,
            Goal = home.subTargetContainer, Bend = new Vector2(random.Range(-1.6f, 1.6f), random.Range(-0.7f, 0)),
        });
    }

    public void Update()
    {
        if (flights.Count == 0) return;
        var now = World.Current.Clock.Time;
        for (var i = flights.Count - 1; i >= 0; i--)
        {
            if (now - flights[i].Start < Duration) continue;
            Land(flights[i].Home, now);
            flights.RemoveAt(i);
        }
    }

    private void Land(TargetGUI home, double now)
    {
        if (!home.Exists() || !home.Object.ActiveInHierarchy) return;
        home.Greet();
        if (now - lastChime < 0.3f) return;
        lastChime = now;
        MechanicCollectSound.Arrival();
    }

    public override void Draw(Painter painter)
    {
        if (flights.Count == 0) return;
        var view = painter.Transform;
        var now = World.Current.Clock.Time;
        foreach (var flight in flights)
        {
            if (!flight.Home.Exists() || !flight.Home.Object.ActiveInHierarchy) continue;
            var share = Math.Clamp((float)((now - flight.Start) / Duration), 0, 1);
            // A short swing away from home first, but off the board quickly: new pieces are falling there.
            var eased = share * (0.35f + 0.65f * share);
            var home = MechanicTargetAnchor.Position(flight.Home, flight.From);
            var place = Motion.Bow(flight.From, flight.From + flight.Bend, home, eased);
            var half = flight.Size * (float.Lerp(1, SizeAtHome, MathF.Min(1, (float)(now - flight.Birth) / Shrinking)) / 2);
            painter.Transform = Matrix3x2.CreateTranslation(place) * view;
            painter.Sprite(flight.Sprite, new SKRect(-half.X, half.Y, half.X, -half.Y), Color.White);
        }
        painter.Transform = view;
    }
}
