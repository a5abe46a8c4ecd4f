namespace Tarnvik.Social;

/// <summary>One of the three things that a race counts: stars, won matches and won challenges. Only the first decides it.</summary>
public sealed record Metric(int Number, string Text, string Picture)
{
    public static readonly Metric
        Stars = new(1, "ستارهها", "star"), Matches = new(2, "بازی آنلاین", "battle_online"), Challenges = new(3, "چالشها", "challenge_daily");

    public static readonly Metric[] All = [Stars, Matches, Challenges];

    public string Key => $"metrix{Number}";
}
