using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// This part fades out a layer, such as the previous tab, without redrawing its content in each frame. Only one layer at a time can fade like this.
/// </summary>
internal sealed partial class Rasterizer
{
    private void CaptureLayerSnapshot(DisplayList displayList)
    {
        var commands = CollectionsMarshal.AsSpan(displayList.Commands);
        for (var i = 0; i < commands.Length; i++)
        {
            if (GetLayerSnapshotId(commands[i], displayList) is not (not 0 and var snapshotId)) continue;
            if (snapshotId == layerBuffer.LayerSnapshotId) return;
            canvas = layerBuffer.BeginLayerSnapshot(snapshotId);
            var outerSaveCount = canvas.Save();
            PushCanvasState();
            Draw(GetLayerCommands(commands[(i + 1)..]), displayList, commands[i].PixelBounds);
            PopCanvasState();
            canvas.RestoreToCount(outerSaveCount);
            return;
        }
        layerBuffer.DiscardLayerSnapshot();
    }

    private static int GetLayerSnapshotId(in DrawCommand command, DisplayList displayList) =>
        command.Kind == DrawCommandKind.Layer ? displayList.Boxes[command.DataIndex].LayerSnapshotId : 0;

    /// <summary>Returns the commands that draw the content of a layer.</summary>
    /// <param name="commands">Must start right after the command that begins the layer.</param>
    private static ReadOnlySpan<DrawCommand> GetLayerCommands(ReadOnlySpan<DrawCommand> commands)
    {
        var openGroupCount = 1;
        for (var i = 0; i < commands.Length; i++)
        {
            if (commands[i].Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) openGroupCount++;
            else if (commands[i].Kind == DrawCommandKind.End && --openGroupCount == 0) return commands[..i];
        }
        return commands;
    }

    /// <summary>Draws the snapshot in place of a layer. Returns false if the command isn't a layer with a snapshot.</summary>
    private bool TryDrawLayerSnapshot(in DrawCommand command, DisplayList displayList)
    {
        if (GetLayerSnapshotId(command, displayList) is not (not 0 and var snapshotId) || snapshotId != layerBuffer.LayerSnapshotId) return false;
        DrawBatch();
        ApplyClip(command.Clip);
        layerBuffer.DrawBufferOnto(canvas, displayList.Boxes[command.DataIndex].Color);
        return true;
    }
}
