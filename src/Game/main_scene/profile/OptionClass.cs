namespace Tarnvik.MainPage;

/// <summary>What a reward card shows, and what it grants.</summary>
public sealed class OptionClass : Component
{
    public Image? icon_img;

    /// <summary>The amount, and what it is an amount of.</summary>
    public Label? txt_OptionValue, txt_KarkardType;

    /// <summary>What the reward is stored under, and what the player calls it.</summary>
    public string latin_Name = "", str_Name = "";

    public int Amount;

    public Button? btn_SelectOption;
}
