using SkiaSharp;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>
/// What has just counted for a goal flies home to the goal's icon. This is only there to be seen: the goal has counted
/// already, no turn waits for it, and a world without pictures doesn't make any.
/// </summary>
public sealed class FlyToGoalEffects : Renderer, IUpdate
{
    private const int MaxSprites = 48;
    private const float FlightSeconds = 0.5f, StaggerSeconds = 0.045f, MaxStaggerSeconds = 0.22f, ShrinkSeconds = 0.16f, EndScale = 0.62f;

    private struct FlyingSprite
    {
        public Sprite Sprite;
        public Vector2 From, CurveOffset, Size;
        public TargetGUI GoalWidget;
        public TargetCounter? Goal;
        public double CreationTime, StartTime;
    }

    private static readonly WorldLocal<FlyToGoalEffects?> current = new();

    private readonly List<FlyingSprite> flyingSprites = new(MaxSprites);
    private double lastStartTime, lastSoundTime;

    public override Matrix3x2 LocalToWorld => Matrix3x2.Identity;

    public static void FlyToGoal(SpriteRenderer source, TargetCounter goal)
    {
        if (source.Sprite is not { Sheet: not null } sprite || MechanicTargetAnchor.Find(goal) is not { } home) return;
        GetOrCreate().Add(sprite, source.Object, home);
    }

    /// <summary>A board calls it before anything counts.</summary>
    public static FlyToGoalEffects GetOrCreate()
    {
        if (current.Value.Live() is { } living) return living;
        var fresh = new FlyToGoalEffects { Layer = Layers.Ui, Order = 15 };
        World.Current.Scenes.Add(new SceneObject("goal flights") { Components = [fresh] });
        return current.Value = fresh;
    }

    /// <summary>How many have counted for this widget's goal and are still in the air.</summary>
    public static int CountFlyingTo(TargetGUI home)
    {
        if (current.Value.Live() is not { } all) return 0;
        var number = 0;
        foreach (var flight in all.flyingSprites)
        {
            if (flight.GoalWidget == home && flight.Goal == home.subTargetContainer) number++;
        }
        return number;
    }

    private void Add(Sprite sprite, SceneObject source, TargetGUI home)
    {
        if (flyingSprites.Count == MaxSprites) return;
        // What leaves at the same time goes one behind the other.
        var now = World.Current.Clock.Time;
        lastStartTime = Math.Max(now, Math.Min(lastStartTime + StaggerSeconds, now + MaxStaggerSeconds));
        var random = World.Current.CosmeticRandom;
        flyingSprites.Add(new FlyingSprite
        {
            Sprite = sprite, From = source.WorldPosition, Size = sprite.WorldSize * source.WorldScale, GoalWidget = home, CreationTime = now, StartTime = lastStartTime,
            Goal = home.subTargetContainer, CurveOffset = new Vector2(random.Range(-1.6f, 1.6f), random.Range(-0.7f, 0)),
        });
    }

    public void Update()
    {
        if (flyingSprites.Count == 0) return;
        var now = World.Current.Clock.Time;
        for (var i = flyingSprites.Count - 1; i >= 0; i--)
        {
            if (now - flyingSprites[i].StartTime < FlightSeconds) continue;
            OnArrival(flyingSprites[i].GoalWidget, now);
            flyingSprites.RemoveAt(i);
        }
    }

    private void OnArrival(TargetGUI home, double now)
    {
        if (!home.Exists() || !home.Object.ActiveInHierarchy) return;
        home.StartIconPulse();
        if (now - lastSoundTime < 0.3f) return;
        lastSoundTime = now;
        MechanicCollectSound.Arrival();
    }

    public override void Draw(Painter painter)
    {
        if (flyingSprites.Count == 0) return;
        var view = painter.Transform;
        var now = World.Current.Clock.Time;
        foreach (var flight in flyingSprites)
        {
            if (!flight.GoalWidget.Exists() || !flight.GoalWidget.Object.ActiveInHierarchy) continue;
            var share = Math.Clamp((float)((now - flight.StartTime) / FlightSeconds), 0, 1);
            // A short swing away from home first, but off the board quickly: new pieces are falling there.
            var eased = share * (0.35f + 0.65f * share);
            var home = MechanicTargetAnchor.Position(flight.GoalWidget, flight.From);
            var place = TweenExtensions.QuadraticBezier(flight.From, flight.From + flight.CurveOffset, home, eased);
            var half = flight.Size * (float.Lerp(1, EndScale, MathF.Min(1, (float)(now - flight.CreationTime) / ShrinkSeconds)) / 2);
            painter.Transform = Matrix3x2.CreateTranslation(place) * view;
            painter.Sprite(flight.Sprite, new SKRect(-half.X, half.Y, half.X, -half.Y), Color.White);
        }
        painter.Transform = view;
    }
}
