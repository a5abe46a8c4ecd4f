namespace Tarnvik.Social;

/// <summary>From "Settings/Groups", which explains them.</summary>
public sealed class GroupSettings
{
    private const string Path = "Settings/Groups";

    private static readonly WorldLocal<GroupSettings> current = new(() => Settings.Read<GroupSettings>(World.Current.Assets.Text(Path), Path));

    public static GroupSettings Current => current.Value;

    public int coin_for_CreateGRP { get; set; } = 100;
    public int AskMinutes { get; set; } = 8;
    public int RefreshSeconds { get; set; } = 8;
    public bool LogsSpending { get; set; }
}
