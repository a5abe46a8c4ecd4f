namespace Tarnvik.Social;

/// <summary>One of the three things that a race counts. Only the first decides it.</summary>
public sealed record Metric(int Number, string Text, string Picture)
{
    public static readonly Metric Stars = new(1, "ستارهها", "star");
    public static readonly Metric[] All = [Stars, new(2, "بازی آنلاین", "battle_online"), new(3, "چالشها", "challenge_daily")];

    public string Key => $"metrix{Number}";
}
