/*
 * Assembles the pause window from a text, an optional task list and two buttons, and returns it to
 * the caller. One button closes the window, the other goes back to the main page.
 */
namespace Tarnvik.Football;

/// <summary>Creates the window that pauses the football game. The player can continue, or leave for the main page.</summary>
internal static class PauseWindow
{
    public static Dialog active_pause_plane(StadiumScene stadium, string text, Column? taskList)
    {
        const float TaskListHeight = 390;
        // This one value moves everything below the list. With a list, the text goes from 180 to
        // 570 and the buttons from 320 to 710.
        var extraHeight = taskList == null ? 0 : TaskListHeight;
        var pauseWindow = new Dialog("pause_plane", "مکث", 420 + extraHeight) { Components = [new TimeFreeze("pause", 0.0001f)] }.AddCloseButton();
        if (taskList != null) pauseWindow.Add(taskList.WithOffsetFromTopCentre(0, 100 + TaskListHeight / 2));
        return pauseWindow.WithChildren(UiFactory.CreateWrappedLabel(text, TextStyles.Heading, 560, 120).WithOffsetFromTopCentre(0, 180 + extraHeight),
            FootballUi.CreateWideButton("cancel_pause_plane", Skin.GreenButton, "ادامه", pauseWindow.CloseIfInteractable)
                .WithOffsetFromTopCentre(-144, 320 + extraHeight),
            FootballUi.CreateWideButton("safheAsli_pause", Skin.OrangeButton, "خروج", stadium.ReturnToMainPage)
                .WithOffsetFromTopCentre(144, 320 + extraHeight));
    }
}
