using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>The syrup in an escape level. After a delay, it rises at constant speed until the time is up.</summary>
public sealed class RisingLiquidTimed(float startY, float endY) : Element("liquid")
{
    /// <summary><c>CrestHeight</c> is the part of a wave above the surface. <c>FlowSpeed</c> is the distance that the waves move per second.</summary>
    private const float WaveWidth = 192, WaveHeight = 48, CrestHeight = 18, FlowSpeed = 26;

    private static readonly Color liquidColor = Color.FromHex("#57B41E");

    private readonly Sprite waveSprite = World.Current.Assets.GetSprite("liquid_top");
    private float startDelay, riseTime = 1, elapsed;
    private bool isRunning, fearPlayedForCurrentStep;

    public Signal onFear { get; } = new();
    public Signal onLose { get; } = new();
    public Signal onReachedMax { get; } = new();

    public float SurfaceY => float.Lerp(startY, endY, Math.Clamp((elapsed - startDelay) / riseTime, 0, 1));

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

    /// <param name="seconds">The time since the last call.</param>
    /// <param name="fearY">The Y position at which the syrup frightens the hero. This happens only once on each step of the stairs.</param>
    /// <param name="catchY">The Y position at which the syrup catches the hero.</param>
    public void AdvanceRise(float seconds, float fearY, float catchY)
    {
        if (!isRunning) return;
        elapsed += seconds;
        // Y increases downwards, so the rising syrup has caught the hero as soon as its Y is catchY or less.
        if (SurfaceY <= catchY)
        {
            isRunning = false;
            onLose.Raise();
        }
        else if (elapsed >= startDelay + riseTime)
        {
            ForceMaxAndStop();
        }
        else if (SurfaceY <= fearY && !fearPlayedForCurrentStep)
        {
            fearPlayedForCurrentStep = true;
            onFear.Raise();
        }
    }

    protected override void Paint(Painter painter)
    {
        var top = SurfaceY - CrestHeight;
        painter.DrawRect(new SKRect(0, top + WaveHeight - 2, Width, Height + WaveHeight), liquidColor);
        // Neighbouring waves overlap by less than a pixel. Their crests are translucent, so a wider overlap would be visible as a strip.
        for (var x = -(float)(World.Current.Clock.GameTime * FlowSpeed % WaveWidth); x < Width; x += WaveWidth)
            painter.DrawSprite(waveSprite, SKRect.Create(x, top, WaveWidth + 0.05f, WaveHeight), Color.White);
    }
}
