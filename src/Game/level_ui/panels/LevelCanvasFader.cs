using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>When a level is decided, the panels around its board make room for the windows.</summary>
internal sealed class LevelCanvasFader(LevelManager manager) : Component, IUpdate
{
    public void Update() => ReferenceRestorer.FindLevelCanvasObject()?.FadeKeepingActive(manager.PlayState.FrontWindow != FrontWindowKind.LevelResult);
}
