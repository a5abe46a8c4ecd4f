namespace Tarnvik.Common;

public static class CopyTextToClipboard
{
    public static void CopyText(Label sourceText)
    {
        if (sourceText.Text.Length == 0)
        {
            Log.Warning("Source Text is empty.");
            return;
        }
        World.Current.Platform.Clipboard = sourceText.Text;
        // Log the label's name instead of its text, which may be private.
        Log.Info("Copied to clipboard: " + sourceText.Name);
        Toast.Show("copiedMessage", "کپی شد", sourceText.Text, seconds: 1.5f);
    }
}
