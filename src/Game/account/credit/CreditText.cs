namespace Tarnvik.Account;

/// <summary>Joins and reorders the letters of Persian text for a label that draws characters from left to right.</summary>
internal sealed class CreditText : Component
{
    private string? lastText;

    public static void Write(Label label, string text) => label.GetOrAddComponent<CreditText>().Render(label, text);

    private void Render(Label label, string text)
    {
        if (text == lastText) return;
        lastText = text;
        label.Text = CreditPersian.Shape(PersianText.InsertZeroWidthNonJoiners(text));
    }
}
