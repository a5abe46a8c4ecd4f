using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>When a level is decided, the panels around its board make room for the windows.</summary>
internal sealed class PanelsAside(LevelManager manager) : Component, IUpdate
{
    public void Update() => ReferenceRestorer.FindLevelCanvasObject()?.Fade(manager.Now.InFront != InFront.Verdict);
}
