namespace Tarnvik.Social;

internal static class GroupWindowHelpers
{
    public static Window CreateConfirmationWindow(string name, string title, string text, Button yesButton) =>
        WindowBuilder.CreateQuestionWindow(name, title, text, yesButton, new Button("btn_no", Skin.GreyButton, "نه"));

    /// <summary>Closes the window when the player leaves the group or joins another one, because the window is about the previous group.</summary>
    public static Window CloseOnGroupChange(this Window window)
    {
        var code = JoinedGroup.Code;
        window.Add(new ValueWatcher<bool>(() => JoinedGroup.Code != code, hasChanged =>
        {
            if (hasChanged) window.Close();
        }));
        return window;
    }

    public static string QuoteGroupName(string name) => $"«{PlayerWrittenTextFormatter.Sanitize(name, 24)}»";

    public static string GetPrivacyText(bool isPrivate) => isPrivate ? "خصوصی" : "عمومی";
}
