using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The end of a cup, whose places pay what they do in the tournament. That of the national cup the server tells to whoever brings stars
/// to one that is over.
/// </summary>
public static class CupResult
{
    /// <summary>As in the server's switch, this stands for a cup that has ended.</summary>
    private const string CupEndedPrefix = "-1;";

    public static string FormatFinalRank(int rank) => FormattableString.Invariant($"{CupEndedPrefix}{rank}");

    /// <summary>The player's place; null while the cup runs.</summary>
    public static int? ParseFinalRank(string response) =>
        response.StartsWith(CupEndedPrefix, StringComparison.Ordinal) && ServerRecord.TryParseInt(response[CupEndedPrefix.Length..], out var rank) && rank > 0 ? rank : null;

    /// <summary>The player leaves the national cup, and hears how it has ended.</summary>
    public static void EndNationalCup(Page page, int rank) => PayPrizeAndShowResult(
        page, new("panel_iranCup_end", $"{iranCup_mgr.Title} تمام شد", "national_cup", "national_cup_big"), rank, NationalCup.Stars, NationalCup.Leave);

    /// <summary>The player is paid, and will hear of it, all in one save.</summary>
    /// <param name="markCupPaid">Changes the store, so that this never comes again.</param>
    internal static void PayPrizeAndShowResult(Page page, EndedCupPresentation cup, int rank, int stars, Action markCupPaid)
    {
        var prize = ContestPrize.ForRank(rank);
        List<GiftLine> lines = [new(cup.SpriteName, cup.EndedText), new("star", $"{NumberFormat.FormatThousands(stars)} ستاره")];
        if (prize == null) lines.Add(new("prize_4_10", $"جایزه برای {ContestPrize.LastRewardedRank} نفر اول"));
        else if (prize.Boosters > 0) lines.Add(GiftLine.ForBooster(BoostType.ExplodeArea, prize.Boosters));
        BalancePayment.ApplyBalanceChanges(() =>
        {
            markCupPaid();
            GiftAnnouncements.AnnounceGift(page.Windows, new(cup.WindowName, $"رتبهٔ {rank} در جام", cup.TrophySpriteName, prize?.Coins ?? 0, [.. lines]));
        }, prize?.BalanceLines ?? []);
    }

    /// <summary>How the window names and shows a cup.</summary>
    internal sealed record EndedCupPresentation(string WindowName, string EndedText, string SpriteName, string TrophySpriteName);
}
