using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>When a level is decided, the panels around its board make room for the windows.</summary>
internal sealed class PanelsAside(LevelManager manager) : Component, IUpdate
{
    private const float PerSecond = 5;

    public void Update()
    {
        if (ReferenceRestorer.FindLevelCanvasObject() is not { } panels) return;
        var goal = manager.Now.InFront == InFront.Verdict ? 0 : 1;
        if (panels.Alpha == goal) return;
        var step = PerSecond * World.Current.Clock.RealDeltaTime;
        panels.Alpha = goal > panels.Alpha ? MathF.Min(1, panels.Alpha + step) : MathF.Max(0, panels.Alpha - step);
    }
}
