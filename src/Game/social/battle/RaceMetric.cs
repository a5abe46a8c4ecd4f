namespace Tarnvik.Social;

/// <summary>One of the three things that a race counts: stars, won matches and won challenges. Only the first decides it.</summary>
public sealed record RaceMetric(int Number, string Text, string SpriteName)
{
    public static readonly RaceMetric
        Stars = new(1, "ستارهها", "star"), Matches = new(2, "بازی آنلاین", "battle_online"), Challenges = new(3, "چالشها", "challenge_daily");

    public static readonly RaceMetric[] All = [Stars, Matches, Challenges];

    public string ServerKey => $"metrix{Number}";
}
