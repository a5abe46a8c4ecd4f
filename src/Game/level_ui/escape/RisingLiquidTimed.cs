using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>The syrup: it waits a while, then rises evenly until the time is up. Heights run down, as on any element.</summary>
public sealed class RisingLiquidTimed(float startPoint, float endPoint) : Element("liquid")
{
    /// <summary>Of one wave, and how far its crest stands above the surface.</summary>
    private const float WaveWidth = 192, WaveHeight = 48, CrestHeight = 18, FlowSpeed = 26;

    private static readonly Color liquidColor = Color.Hex("#57B41E");

    private readonly Sprite waveSprite = World.Current.Assets.Sprite("liquid_top");
    private float startDelay, riseTime = 1, elapsed;
    private bool isRunning, fearPlayedForCurrentStep;

    public Signal onFear { get; } = new();
    public Signal onLose { get; } = new();
    public Signal onReachedMax { get; } = new();

    public float SurfaceY => float.Lerp(startPoint, endPoint, Math.Clamp((elapsed - startDelay) / riseTime, 0, 1));

    public void StartMiniGameByStageTime(float stageTime, float delay)
    {
        startDelay = MathF.Max(delay, 0);
        riseTime = MathF.Max(stageTime - startDelay, 0.01f);
        elapsed = 0;
        isRunning = true;
        ResetFearForNewStep();
    }

    public void StopMiniGame() => isRunning = false;

    public void ForceMaxAndStop()
    {
        elapsed = startDelay + riseTime;
        StopMiniGame();
        onReachedMax.Raise();
    }

    public void ResetFearForNewStep() => fearPlayedForCurrentStep = false;

    /// <param name="fearPoint">Here the hero takes fright, once on each step.</param>
    /// <param name="hitPoint">Here the hero is caught.</param>
    public void Rise(float seconds, float fearPoint, float hitPoint)
    {
        if (!isRunning) return;
        elapsed += seconds;
        if (SurfaceY <= hitPoint)
        {
            isRunning = false;
            onLose.Raise();
        }
        else if (elapsed >= startDelay + riseTime)
        {
            ForceMaxAndStop();
        }
        else if (SurfaceY <= fearPoint && !fearPlayedForCurrentStep)
        {
            fearPlayedForCurrentStep = true;
            onFear.Raise();
        }
    }

    protected override void Paint(Painter painter)
    {
        var top = SurfaceY - CrestHeight;
        painter.Rect(new SKRect(0, top + WaveHeight - 2, Width, Height + WaveHeight), liquidColor);
        // Neighbours overlap by less than a pixel: syrup shines through, so a wider strip would be seen twice.
        for (var x = -(float)(World.Current.Clock.Time * FlowSpeed % WaveWidth); x < Width; x += WaveWidth)
            painter.Sprite(waveSprite, SKRect.Create(x, top, WaveWidth + 0.05f, WaveHeight), Color.White);
    }
}
