namespace Tarnvik.Social;

/// <summary>What several screens of the groups are made of.</summary>
internal static class GroupParts
{
    /// <summary>Yes or no, about somebody or something with a name of others' making.</summary>
    public static Window Confirm(string name, string title, string text, Button yes) =>
        Panels.Ask(name, title, text, yes, new Button("btn_no", Skin.Grey, "نه"));

    /// <summary>Closes by itself when the player's group is no longer the one that it speaks of.</summary>
    public static Window WhileMember(this Window window)
    {
        var code = OwnGroup.Code;
        window.Add(new Following<bool>(() => OwnGroup.Code != code, gone =>
        {
            if (gone) window.Close();
        }));
        return window;
    }

    public static string Quoted(string name) => $"«{OthersText.Plain(name, 24)}»";

    public static string TypeOf(bool isPrivate) => isPrivate ? "خصوصی" : "عمومی";
}
