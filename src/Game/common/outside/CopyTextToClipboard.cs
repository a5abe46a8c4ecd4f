namespace Tarnvik.Common;

public static class CopyTextToClipboard
{
    /// <summary>Puts what a label says on the clipboard, and tells the player so.</summary>
    public static void CopyText(Label sourceText)
    {
        if (sourceText.Text.Length == 0)
        {
            Log.Warning("Source Text is empty.");
            return;
        }
        World.Current.Platform.Clipboard = sourceText.Text;
        // Not the text itself: it may be the code of an account.
        Log.Info("Copied to clipboard: " + sourceText.Name);
        Toast.Show("copiedMessage", "کپی شد", sourceText.Text, seconds: 1.5f);
    }
}
