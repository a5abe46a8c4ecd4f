namespace Tarnvik.Football;

/// <summary>Holds the game until the player goes on, or leaves for the garden.</summary>
internal static class PauseWindow
{
    public static Dialog active_pause_plane(StadiumScene stadium, string words, Column? task)
    {
        const float TaskHigh = 390;
        var more = task == null ? 0 : TaskHigh;
        var plane = new Dialog("pause_plane", "مکث", 420 + more) { Components = [new TimeFreeze("pause", 0.0001f)] }.WithCloseButton();
        if (task != null) plane.Add(task.FromTop(0, 100 + TaskHigh / 2));
        return plane.With(UiParts.WrappedLabel(words, TextStyles.Heading, 560, 120).FromTop(0, 180 + more),
            FootballUi.WideButton("cancel_pause_plane", Skin.GreenButton, "ادامه", plane.Dismiss).FromTop(-144, 320 + more),
            FootballUi.WideButton("safheAsli_pause", Skin.OrangeButton, "خروج", stadium.LeaveToGarden).FromTop(144, 320 + more));
    }
}
