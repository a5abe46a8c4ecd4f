using System.Globalization;
using Tarnvik.Engine;
using Subject = (System.Func<Tarnvik.Server.ResidentChat.ChatContext, object[]?> Facts, string[] Lines);

namespace Tarnvik.Server;

public sealed partial class TownGroup
{
    /// <summary>The chat lines that simulated players have used in this group, each with the time of its last use.</summary>
    public Dictionary<string, long> Said { get; set; } = [];
}

/// <summary>Writes the simulated players' chat messages about levels, hearts and battles. No remark is repeated within a week.</summary>
internal static class ResidentChat
{
    // Written as people type in a chat, unlike the game's other texts.
    private static readonly Subject[] topics =
    [
        (static now => [now.Speaker.Level], ["بالاخره از {0} رد شدم!", "رسیدم به {0}", "مرحله {0} هم رفت، بعدی!", "{0} رو با یه حرکت مونده بردم"]),
        (static now => [now.Speaker.Level + 1], ["امشب دیگه {0} رو میبرم", "مرحله {0} خیلی سخته، کسی بلده؟", "کسی {0} رو رد کرده؟"]),
        (OtherMemberFacts, ["{0} مرحله {1} رو برد، ایول", "دمت گرم {0}، {1} کم مرحله ای نیست", "دیدین {0} رسیده به {1}؟", "{0} جان {1} رو چطوری بردی؟"]),
        (MemberAheadFacts, ["{0} فقط {1} تا جلوتر از منه", "{0} وایسا اومدم، {1} تا مونده", "این هفته از {0} میزنم جلو، {1} مرحله بیشتر نیست"]),
        (StrongestMemberFacts, ["کسی به {0} میرسه؟ {1} تا برده!", "{0} با {1} مرحله از همه مون جلوتره"]),
        (ThanksFacts, ["مرسی {0}، قلبت رسید", "{0} جان با قلب تو یه مرحله دیگه رفتم", "قلب {0} درست به موقع رسید"]),
        (HelpFacts, ["{0} برای {1} قلب فرستاد، دمش گرم", "{1}، قلب {0} رسید دستت؟", "{0} باز هم به داد {1} رسید"]),
        (HeartWishFacts, ["{0} قلب میخواد، کسی هست؟", "بچه ها قلب {0} یادتون نره", "هر کی قلب داره یکی هم به {0} بده"]),
        (static now => [now.Group.Helps], ["تا الان {0} تا قلب به هم دادیم!", "{0} تا قلب تو این گروه رد و بدل شده"]),
        (static now => BattleLead(now) is > 0 and var stars ? [stars, BattleRival(now)!] : null, [
            "تو نبرد {0} تا ستاره از «{1}» جلوتریم!", "«{1}» {0} تا ستاره عقبه، ول نکنین", "{0} ستاره جلوییم، این نبرد مال ماست",
            "{0} تا جلوییم ولی «{1}» هم بیکار نیست",
        ]),
        (static now => BattleLead(now) is < 0 and var stars ? [-stars, BattleRival(now)!] : null, [
            "«{1}» {0} تا ستاره جلوتره، هر ستاره مهمه", "{0} تا ستاره دیگه میرسیم به «{1}»", "تو نبرد {0} تا ستاره کم داریم، امشب چند مرحله بریم؟",
            "بچه ها «{1}» با {0} ستاره افتاده جلو",
        ]),
        (static now => BattleLead(now) == 0 ? [BattleRival(now)!] : null, ["با «{0}» مساوی هستیم، یه ستاره هم مهمه!"]),
        (NewcomerFacts, ["{0} تازه اومده، هواشو داشته باشیم", "راستی {0} به جمعمون خوش اومدی"]),
        (static now => [now.Members.Length], ["الان {0} نفریم!", "{0} نفریم، با هم کلی ستاره میشه"]),
    ];

    /// <summary>Answers to questions that contain this word. The last entry matches every question.</summary>
    private static readonly (string Word, Subject[] Answers)[] answersByWord =
    [
        ("قلب", [(AskerFacts, ["{0} جان «قلب بخواه» رو بزن، میفرستیم", "{0} جان الان میفرستم، تو نامه ها رو ببین"])]),
        ("نبرد", [
            (static now => BattleLead(now) is > 0 and var stars ? [AskerName(now), stars] : null, ["{0} جان {1} تا ستاره جلوییم!"]),
            (static now => BattleLead(now) is < 0 and var stars ? [AskerName(now), -stars] : null, ["{0} جان {1} تا ستاره عقبیم، کمک کن"]),
            (AskerFacts, ["{0} جان تو نبرد فقط ستاره حسابه"]),
        ]),
        ("بمب", [(AskerFacts, ["{0} جان پنج تا تو یه خط بمب رنگی میشه", "{0} جان بمب رنگی رو بزن به یه راه راه، عالیه"])]),
        ("مرحله", [(AskerFacts, ["{0} جان از پایین صفحه شروع کن، بهتر جواب میده", "{0} جان ویژه ها رو نگه دار برای آخرش"])]),
        ("سخت", [(AskerFacts, ["{0} جان یه کمکی با خودت ببر", "{0} جان عجله نکن، هر حرکت رو نگاه کن"])]),
        ("کسی", [(AskerFacts, ["{0} جان من هستم", "من اینجام {0} جان"])]),
        ("", [(AskerFacts, ["{0} جان منم نمیدونم، شاید بچه ها بدونن", "سوال خوبیه {0} جان", "{0} جان امتحان کن به ما هم بگو"])]),
    ];

    private static readonly string[] questionWords = ["چطور", "چجور", "چرا", "کجا", "چند", "آیا", "کسی"];

    public static bool IsQuestion(string text) => text.AsSpan().ContainsAny('؟', '?') || Array.Exists(questionWords, word => Has(text, word));

    /// <summary>Chooses a remark about the subject that was mentioned the longest ago. Null if all possible remarks were used this week.</summary>
    public static string? NextRemark(ChatContext now)
    {
        var said = now.Group.Said;
        // Abs() also removes lines with a time in the future, which were said while a clock was ahead.
        foreach (var old in said.Where(line => Math.Abs(now.Time - line.Value) >= Town.Week).ToArray()) said.Remove(old.Key);
        Subject[] some = [.. topics];
        now.Random.Shuffle(some);
        foreach (var (facts, lines) in some.OrderBy(subject => subject.Lines.Max(line => said.GetValueOrDefault(line))))
        {
            var left = Array.FindAll(lines, line => !said.ContainsKey(line));
            if (left.Length == 0 || facts(now) is not { } known) continue;
            var line = left[now.Random.Next(left.Length)];
            said[line] = now.Time;
            return FillIn(line, known);
        }
        return null;
    }

    /// <summary>Chooses the answer that was used the longest ago, and addresses the player by name.</summary>
    public static string AnswerQuestion(ChatContext now, string question)
    {
        var answers = Array.Find(answersByWord, one => Has(question, one.Word)).Answers;
        var (facts, lines) = answers.First(one => one.Facts(now) != null);
        var line = lines.MinBy(line => now.Group.Said.GetValueOrDefault(line))!;
        now.Group.Said[line] = now.Time;
        return FillIn(line, facts(now)!);
    }

    private static bool Has(string text, string word) =>
        text.Split(' ').Any(part => PersianText.MatchesSearch(part, word));

    /// <summary>Puts the facts into the line. Before «جان» (dear), a name is shortened to the first name.</summary>
    public static string FillIn(string line, params object[] facts) => string.Format(CultureInfo.InvariantCulture, line,
        [.. facts.Select((fact, at) => fact is string name && line.Contains($"{{{at}}} جان") ? name.Split(' ')[0] : fact)]);

    // ---- facts for the lines above, or null if there are none

    private static string AskerName(ChatContext now) => now.Asker?.Name ?? "";

    private static object[] AskerFacts(ChatContext now) => [AskerName(now)];

    /// <summary>Another member who has won levels. If there are real players, one of them is chosen half of the time.</summary>
    private static object[]? OtherMemberFacts(ChatContext now)
    {
        var others = now.Members.Where(member => member != now.Speaker && member.Level > 0).ToLookup(static member => member.IsResident);
        Citizen[] some = [.. others[!others[false].Any() || now.Random.Next(2) == 0]];
        if (some.Length == 0) return null;
        var friend = some[now.Random.Next(some.Length)];
        return [friend.Name, friend.Level];
    }

    private static object[]? MemberAheadFacts(ChatContext now) => now.Members.LastOrDefault(member => member.Level > now.Speaker.Level) is { } next
        ? [next.Name, next.Level - now.Speaker.Level]
        : null;

    private static object[]? StrongestMemberFacts(ChatContext now) => now.Members[0] == now.Speaker ? null : [now.Members[0].Name, now.Members[0].Level];

    private static object[]? ThanksFacts(ChatContext now) =>
        now.Group.Wishes.Find(wish => wish.Code == now.Speaker.Code) is { } wish && HelperOf(now, wish) is { } helper ? [helper] : null;

    private static object[]? HelpFacts(ChatContext now) =>
        now.Group.Wishes.Find(wish => wish.Code != now.Speaker.Code && HelperOf(now, wish) != null) is { } wish ? [HelperOf(now, wish)!, wish.Name] : null;

    private static object[]? HeartWishFacts(ChatContext now) => now.Group.Wishes.Find(wish => !wish.IsForEntry && wish.Code != now.Speaker.Code) is { } wish
        ? [wish.Name]
        : null;

    private static object[]? NewcomerFacts(ChatContext now) =>
        now.Members.Where(member => member != now.Speaker && member.Joined > now.Time - Town.Day).MaxBy(static member => member.Joined) is { } newest
            ? [newest.Name]
            : null;

    private static string? HelperOf(ChatContext now, Wish wish) =>
        Array.Find(now.Members, member => member != now.Speaker && wish.Helpers.Contains(member.Code))?.Name;

    private static int? BattleLead(ChatContext now) => now.Battle?.Lead;

    private static string? BattleRival(ChatContext now) => now.Battle?.Rival;

    /// <param name="Members">Sorted by points, the highest first.</param>
    public sealed record ChatContext(TownGroup Group, Citizen[] Members, Citizen Speaker, Random Random, long Time)
    {
        /// <summary>The player whose question is answered. Null for a remark.</summary>
        public Citizen? Asker { get; init; }

        /// <summary>The group's lead in stars, and the rival group's name. Null if no battle is running.</summary>
        public (int Lead, string Rival)? Battle { get; init; }
    }
}
