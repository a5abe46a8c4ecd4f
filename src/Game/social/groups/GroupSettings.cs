namespace Tarnvik.Social;

/// <summary>From "Settings/Groups", which explains them.</summary>
public sealed class GroupSettings
{
    private static readonly SettingsFile<GroupSettings> current = new("Groups");

    public static GroupSettings Current => current.Value;

    public int coin_for_CreateGRP { get; set; } = 100;
    public int AskMinutes { get; set; } = 8;
    public int RefreshSeconds { get; set; } = 8;
    public bool LogsSpending { get; set; }
}
