using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Fades out the panels above and below the board at the end of a level, to make space for the result window.</summary>
internal sealed class LevelCanvasFader(LevelManager manager) : Component, IUpdate
{
    public void Update() =>
        ReferenceRestorer.FindLevelCanvasObject()?.FadeWithoutDeactivating(manager.AllowedPlayerActions.FrontWindow != FrontWindowKind.LevelResult);
}
