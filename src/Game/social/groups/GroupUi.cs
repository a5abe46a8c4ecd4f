namespace Tarnvik.Social;

/// <summary>What several screens of the groups are made of.</summary>
internal static class GroupUi
{
    /// <summary>Yes or no, about somebody or something with a name of others' making.</summary>
    public static Window CreateConfirmationWindow(string name, string title, string text, Button yesButton) =>
        WindowBuilder.CreateQuestionWindow(name, title, text, yesButton, new Button("btn_no", Skin.GreyButton, "نه"));

    /// <summary>Closes by itself when the player's group is no longer the one that it speaks of.</summary>
    public static Window CloseOnGroupChange(this Window window)
    {
        var code = OwnGroup.Code;
        window.Add(new ValueWatcher<bool>(() => OwnGroup.Code != code, hasChanged =>
        {
            if (hasChanged) window.Close();
        }));
        return window;
    }

    public static string QuoteGroupName(string name) => $"«{UntrustedText.Sanitize(name, 24)}»";

    public static string GetPrivacyText(bool isPrivate) => isPrivate ? "خصوصی" : "عمومی";
}
