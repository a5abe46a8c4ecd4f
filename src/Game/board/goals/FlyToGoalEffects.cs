using SkiaSharp;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>
/// Draws collected pieces and cell layers (such as sugar) flying to the icon of their goal. The game doesn't wait for them, because they are already counted.
/// </summary>
public sealed class FlyToGoalEffects : Renderer, IUpdate
{
    private const int MaxFlyingSprites = 48;
    private const float FlightSeconds = 0.5f, StaggerSeconds = 0.045f, MaxStaggerSeconds = 0.22f, ShrinkSeconds = 0.16f, EndSpriteScale = 0.62f;

    private struct FlyingSprite
    {
        public Sprite Sprite;
        public Vector2 StartPosition, CurveOffset, Size;
        public TargetGUI LevelGoalWidget;
        public TargetCounter? LevelGoal;
        public double CreationTime, StartTime;
    }

    private static readonly PerWorldValue<FlyToGoalEffects?> current = new();

    private readonly List<FlyingSprite> flyingSprites = new(MaxFlyingSprites);
    private double lastFlightStartTime, lastArrivalSoundTime;

    public override Matrix3x2 LocalToWorldMatrix => Matrix3x2.Identity;

    public static void FlyToGoal(SpriteRenderer source, TargetCounter goal)
    {
        // If the game runs without graphics, sprites have no image that could be drawn.
        if (source.Sprite is not { Sheet: not null } sprite || MechanicTargetAnchor.Find(goal) is not { } goalWidget) return;
        GetOrCreate().Add(sprite, source.Object, goalWidget);
    }

    /// <summary>Returns the component that draws the flying sprites. Called when a board is created, so that the component exists before play begins.</summary>
    public static FlyToGoalEffects GetOrCreate()
    {
        if (current.Value.NullIfDestroyed() is { } existing) return existing;
        var created = new FlyToGoalEffects { Layer = Layers.InFrontOfPanels, OrderInLayer = 15 };
        World.Current.Scenes.Add(new SceneObject("goal flights") { Components = [created] });
        return current.Value = created;
    }

    /// <summary>Returns the number of sprites that are still flying to the icon of this goal. The goal has already counted these sprites.</summary>
    public static int CountSpritesFlyingTo(TargetGUI goalWidget)
    {
        if (current.Value.NullIfDestroyed() is not { } effects) return 0;
        var count = 0;
        foreach (var flyingSprite in effects.flyingSprites)
        {
            if (flyingSprite.LevelGoalWidget == goalWidget && flyingSprite.LevelGoal == goalWidget.subTargetContainer) count++;
        }
        return count;
    }

    private void Add(Sprite sprite, SceneObject source, TargetGUI goalWidget)
    {
        if (flyingSprites.Count == MaxFlyingSprites) return;
        // If several sprites are added at once, start them one after the other.
        var now = World.Current.Clock.GameTime;
        lastFlightStartTime = Math.Max(now, Math.Min(lastFlightStartTime + StaggerSeconds, now + MaxStaggerSeconds));
        var random = World.Current.EffectsRandom;
        flyingSprites.Add(new FlyingSprite
        {
            Sprite = sprite, StartPosition = source.WorldPosition, Size = sprite.WorldSize * source.WorldScale, LevelGoalWidget = goalWidget,
            CreationTime = now,
            StartTime = lastFlightStartTime,
            LevelGoal = goalWidget.subTargetContainer, CurveOffset = new Vector2(random.NextInRange(-1.6f, 1.6f), random.NextInRange(-0.7f, 0)),
        });
    }

    public void Update()
    {
        if (flyingSprites.Count == 0) return;
        var now = World.Current.Clock.GameTime;
        for (var i = flyingSprites.Count - 1; i >= 0; i--)
        {
            if (now - flyingSprites[i].StartTime < FlightSeconds) continue;
            OnSpriteArrived(flyingSprites[i].LevelGoalWidget, now);
            flyingSprites.RemoveAt(i);
        }
    }

    private void OnSpriteArrived(TargetGUI goalWidget, double now)
    {
        if (!goalWidget.Exists() || !goalWidget.Object.IsActiveInHierarchy) return;
        goalWidget.StartIconPulse();
        if (now - lastArrivalSoundTime < 0.3f) return;
        lastArrivalSoundTime = now;
        MechanicCollectSound.Arrival();
    }

    public override void Draw(Painter painter)
    {
        if (flyingSprites.Count == 0) return;
        var originalTransform = painter.Transform;
        var now = World.Current.Clock.GameTime;
        foreach (var flyingSprite in flyingSprites)
        {
            if (!flyingSprite.LevelGoalWidget.Exists() || !flyingSprite.LevelGoalWidget.Object.IsActiveInHierarchy) continue;
            var progress = Math.Clamp((float)((now - flyingSprite.StartTime) / FlightSeconds), 0, 1);
            // Accelerate, but start moving at once. Otherwise, the sprite would hide the new pieces that fall into its cell.
            var easedProgress = progress * (0.35f + 0.65f * progress);
            var goalPosition = MechanicTargetAnchor.Position(flyingSprite.LevelGoalWidget, flyingSprite.StartPosition);
            var position = TweenExtensions.GetBezierPoint(
                flyingSprite.StartPosition, flyingSprite.StartPosition + flyingSprite.CurveOffset, goalPosition, easedProgress);
            var halfSize = flyingSprite.Size * (float.Lerp(1, EndSpriteScale, MathF.Min(1, (float)(now - flyingSprite.CreationTime) / ShrinkSeconds)) / 2);
            painter.Transform = Matrix3x2.CreateTranslation(position) * originalTransform;
            painter.DrawSprite(flyingSprite.Sprite, new SKRect(-halfSize.X, halfSize.Y, halfSize.X, -halfSize.Y), Color.White);
        }
        painter.Transform = originalTransform;
    }
}
