using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The end of a national cup: the server tells it to whoever brings stars to one that is over. The places pay what they do in the
/// tournament.
/// </summary>
public static class CupVerdict
{
    /// <summary>As in the server's switch, this stands for a cup that has ended.</summary>
    private const string Ended = "-1;";

    public static string Write(int place) => FormattableString.Invariant($"{Ended}{place}");

    /// <summary>The player's place; null while the cup runs.</summary>
    public static int? Read(string answer) =>
        answer.StartsWith(Ended, StringComparison.Ordinal) && Record.TryInt(answer[Ended.Length..], out var place) && place > 0 ? place : null;

    /// <summary>The player leaves the cup, is paid, and will hear of it, all in one save.</summary>
    public static void Settle(Page page, int place)
    {
        var (stars, prize) = (NationalCup.Stars, Prize.Of(place));
        List<GiftLine> lines = [new("national_cup", "جام این ماه تمام شد"), new("star", $"{stars} ستاره")];
        if (prize is { Boosters: > 0 }) lines.Add(GiftLine.Of(BoostType.ExplodeArea, prize.Boosters));
        Payment.Settle(() =>
        {
            NationalCup.Leave();
            GiftNews.Tell(page.Windows, new("panel_iranCup_end", $"رتبهٔ {place} در جام", "national_cup_big", prize?.Coins ?? 0, [.. lines]));
        }, prize?.Lines ?? []);
    }
}
