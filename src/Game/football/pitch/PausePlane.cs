/*
 * Builds the pause dialog from a text and two buttons, one that dismisses it and one that leaves
 * the stadium.
 */
namespace Tarnvik.Football;

/// <summary>Holds the game until the player goes on, or leaves for the garden.</summary>
internal static class PausePlane
{
    public static Dialog active_pause_plane(Stadium stadium, string words, Column? task)
    {
        const float TaskHigh = 390;
        // With a task, the dialog grows from 420 to 810, and text and buttons move down by the
        // same 390.
        var more = task == null ? 0 : TaskHigh;
        var plane = new Dialog("pause_plane", "مکث", 420 + more) { Components = [new Freeze("pause", 0.0001f)] }.Closable();
        if (task != null) plane.Add(task.FromTop(0, 100 + TaskHigh / 2));
        return plane.With(Parts.Lines(words, Type.Heading, 560, 120).FromTop(0, 180 + more),
            Props.Wide("cancel_pause_plane", Skin.Green, "ادامه", plane.Dismiss).FromTop(-144, 320 + more),
            Props.Wide("safheAsli_pause", Skin.Orange, "خروج", stadium.Leave).FromTop(144, 320 + more));
    }
}
