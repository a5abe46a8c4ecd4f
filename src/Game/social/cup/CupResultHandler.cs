using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Pays the player's prize when a cup (a competition for stars) has ended, and shows the final rank. The prizes are the same as in the tournament.
/// </summary>
public static class CupResultHandler
{
    private const string CupEndedResponsePrefix = "-1;";

    public static string CreateCupEndedResponse(int finalRank) => FormattableString.Invariant($"{CupEndedResponsePrefix}{finalRank}");

    /// <summary>Reads the player's final rank in the national cup from the server's response. Returns null if the cup is still running.</summary>
    public static int? ParseFinalRank(string serverResponse) =>
        serverResponse.StartsWith(CupEndedResponsePrefix, StringComparison.Ordinal)
            && ServerResponseRecord.TryParseInt(serverResponse[CupEndedResponsePrefix.Length..], out var rank) && rank > 0
            ? rank
            : null;

    /// <summary>Removes the player from the national cup after its end, pays the prize and shows the final rank.</summary>
    public static void EndNationalCup(MainPageController page, int rank) => GivePrizeAndShowResult(
        page, new("panel_iranCup_end", $"{iranCup_mgr.Title} تمام شد", "national_cup", "national_cup_big"), rank, NationalCup.Stars, NationalCup.Leave);

    /// <summary>
    /// Pays the prize for the given rank and announces it in a window. Everything is stored in a single save, so that no prize is lost or paid twice.
    /// </summary>
    /// <param name="markPrizeGiven">Stores that the prize of this cup has been paid.</param>
    internal static void GivePrizeAndShowResult(MainPageController page, EndedCupPresentation cup, int rank, int stars, Action markPrizeGiven)
    {
        var prize = ContestPrize.GetPrizeForRank(rank);
        List<GiftLine> lines = [new(cup.SpriteName, cup.EndedText), new("star", $"{NumberAndTimeFormat.FormatThousands(stars)} ستاره")];
        if (prize == null) lines.Add(new("prize_4_10", $"جایزه برای {ContestPrize.LastRewardedRank} نفر اول"));
        else if (prize.Boosters > 0) lines.Add(GiftLine.ForBooster(BoostType.ExplodeArea, prize.Boosters));
        ExactlyOncePayment.ApplyBalanceChanges(() =>
        {
            markPrizeGiven();
            GiftAnnouncements.AnnounceGift(page.Windows, new(cup.WindowName, $"رتبهٔ {rank} در جام", cup.TrophySpriteName, prize?.Coins ?? 0, [.. lines]));
        }, prize?.BalanceLines ?? []);
    }

    internal sealed record EndedCupPresentation(string WindowName, string EndedText, string SpriteName, string TrophySpriteName);
}
