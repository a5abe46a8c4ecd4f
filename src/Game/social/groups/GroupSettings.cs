namespace Tarnvik.Social;

/// <summary>Settings of the groups, from the file "content/settings/Groups.txt". The file explains each setting.</summary>
public sealed class GroupSettings
{
    private static readonly SettingsFile<GroupSettings> current = new("Groups");

    public static GroupSettings Current => current.Value;

    public int coin_for_CreateGRP { get; set; } = 100;
    public int AskMinutes { get; set; } = 8;
    public int RefreshSeconds { get; set; } = 8;
    public bool LogsSpending { get; set; }
}
