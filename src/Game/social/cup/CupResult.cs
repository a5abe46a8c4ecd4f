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
    private const string EndedPrefix = "-1;";

    public static string FormatPlace(int place) => FormattableString.Invariant($"{EndedPrefix}{place}");

    /// <summary>The player's place; null while the cup runs.</summary>
    public static int? ParsePlace(string answer) =>
        answer.StartsWith(EndedPrefix, StringComparison.Ordinal) && ServerRecord.TryInt(answer[EndedPrefix.Length..], out var place) && place > 0 ? place : null;

    /// <summary>The player leaves the national cup, and hears how it has ended.</summary>
    public static void EndNationalCup(Page page, int place) => PayAndReport(
        page, new("panel_iranCup_end", $"{iranCup_mgr.Title} تمام شد", "national_cup", "national_cup_big"), place, NationalCup.Stars, NationalCup.Leave);

    /// <summary>The player is paid, and will hear of it, all in one save.</summary>
    /// <param name="markDone">Changes the store, so that this never comes again.</param>
    internal static void PayAndReport(Page page, EndedCup cup, int place, int stars, Action markDone)
    {
        var prize = Prize.Of(place);
        List<GiftLine> lines = [new(cup.SpriteName, cup.Text), new("star", $"{NumberFormat.Grouped(stars)} ستاره")];
        if (prize == null) lines.Add(new("prize_4_10", $"جایزه برای {Prize.LastPlace} نفر اول"));
        else if (prize.Boosters > 0) lines.Add(GiftLine.ForBooster(BoostType.ExplodeArea, prize.Boosters));
        Payment.Settle(() =>
        {
            markDone();
            GiftAnnouncements.Announce(page.Windows, new(cup.WindowName, $"رتبهٔ {place} در جام", cup.TrophySpriteName, prize?.Coins ?? 0, [.. lines]));
        }, prize?.Lines ?? []);
    }

    /// <summary>How the window names and shows a cup.</summary>
    internal sealed record EndedCup(string WindowName, string Text, string SpriteName, string TrophySpriteName);
}
