using System.Globalization;
using Tarnvik.Engine;
using Subject = (System.Func<Tarnvik.Server.SimulatedChatWriter.ChatContext, object[]?> Facts, string[] Lines);

namespace Tarnvik.Server;

public sealed partial class PlayerGroup
{
    /// <summary>The remarks and answers that simulated players have used in this group's chat, each with the time of its last use.</summary>
    public Dictionary<string, long> Said { get; set; } = [];
}

/// <summary>Writes the simulated players' chat messages about levels, hearts and battles. No remark is repeated within a week.</summary>
internal static class SimulatedChatWriter
{
    /// <summary>
    /// Simulated players only talk about overtaking a member who is at most this many levels ahead. Nobody could catch up with a larger lead within a week.
    /// </summary>
    private const int MaxLeadToCatchUp = 20;

    // These lines are written in the informal way in which people type in a chat, unlike the game's other texts.
    private static readonly Subject[] remarksByTopic =
    [
        (static context => IsWinningNewLevels(context.Speaker) ? [context.Speaker.Level] : null,
            ["بالاخره از {0} رد شدم!", "رسیدم به {0}", "مرحله {0} هم رفت، بعدی!", "{0} رو با یه حرکت مونده بردم"]),
        (static context => IsWinningNewLevels(context.Speaker) ? [context.Speaker.Level + 1] : null,
            ["امشب دیگه {0} رو میبرم", "مرحله {0} خیلی سخته، کسی بلده؟", "کسی {0} رو رد کرده؟"]),
        (GetTemplateValuesAboutOtherMember,
            ["{0} مرحله {1} رو برد، ایول", "دمت گرم {0}، {1} کم مرحله ای نیست", "دیدین {0} رسیده به {1}؟", "{0} جان {1} رو چطوری بردی؟"]),
        (GetTemplateValuesAboutHigherLevelMember,
            ["{0} فقط {1} تا جلوتر از منه", "{0} وایسا اومدم، {1} تا مونده", "این هفته از {0} میزنم جلو، {1} مرحله بیشتر نیست"]),
        (GetTemplateValuesAboutStrongestMember, ["کسی به {0} میرسه؟ {1} تا برده!", "{0} با {1} مرحله از همه مون جلوتره"]),
        (GetTemplateValuesAboutHeartGivenToSpeaker, ["مرسی {0}، قلبت رسید", "{0} جان با قلب تو یه مرحله دیگه رفتم", "قلب {0} درست به موقع رسید"]),
        (GetTemplateValuesAboutHeartGivenToOtherMember, ["{0} برای {1} قلب فرستاد، دمش گرم", "{1}، قلب {0} رسید دستت؟", "{0} باز هم به داد {1} رسید"]),
        (GetTemplateValuesAboutHeartRequest, ["{0} قلب میخواد، کسی هست؟", "بچه ها قلب {0} یادتون نره", "هر کی قلب داره یکی هم به {0} بده"]),
        (static context => context.Group.Helps is > 0 and var hearts ? [hearts] : null,
            ["تا الان {0} تا قلب به هم دادیم!", "{0} تا قلب تو این گروه رد و بدل شده"]),
        (static context => GetBattleLead(context) is > 0 and var stars ? [stars, GetBattleRivalName(context)!] : null, [
            "تو نبرد {0} تا ستاره از «{1}» جلوتریم!", "«{1}» {0} تا ستاره عقبه، ول نکنین", "{0} ستاره جلوییم، این نبرد مال ماست",
            "{0} تا جلوییم ولی «{1}» هم بیکار نیست",
        ]),
        (static context => GetBattleLead(context) is < 0 and var stars ? [-stars, GetBattleRivalName(context)!] : null, [
            "«{1}» {0} تا ستاره جلوتره، هر ستاره مهمه", "{0} تا ستاره دیگه میرسیم به «{1}»", "تو نبرد {0} تا ستاره کم داریم، امشب چند مرحله بریم؟",
            "بچه ها «{1}» با {0} ستاره افتاده جلو",
        ]),
        (static context => GetBattleLead(context) == 0 ? [GetBattleRivalName(context)!] : null, ["با «{0}» مساوی هستیم، یه ستاره هم مهمه!"]),
        (GetTemplateValuesAboutNewcomer, ["{0} تازه اومده، هواشو داشته باشیم", "راستی {0} به جمعمون خوش اومدی"]),
        (static context => [context.Members.Length], ["الان {0} نفریم!", "{0} نفریم، با هم کلی ستاره میشه"]),
    ];

    /// <summary>
    /// Answers to chat questions, each with the word that a question must contain. The last entry's word is empty and matches every question.
    /// </summary>
    private static readonly (string Word, Subject[] Answers)[] answersByQuestionWord =
    [
        ("قلب", [(GetTemplateValuesAboutQuestionAuthor, ["{0} جان «قلب بخواه» رو بزن، میفرستیم", "{0} جان الان میفرستم، تو نامه ها رو ببین"])]),
        ("بمب", [(GetTemplateValuesAboutQuestionAuthor, ["{0} جان پنج تا تو یه خط بمب رنگی میشه", "{0} جان بمب رنگی رو بزن به یه راه راه، عالیه"])]),
        ("مرحله", [(GetTemplateValuesAboutQuestionAuthor, ["{0} جان از پایین صفحه شروع کن، بهتر جواب میده", "{0} جان ویژه ها رو نگه دار برای آخرش"])]),
        // This entry must come after the one for levels, because «نبردم» means "I didn't win". Players ask this about levels.
        ("نبرد", [
            (static context => GetBattleLead(context) is > 0 and var stars ? [GetQuestionAuthorName(context), stars] : null, ["{0} جان {1} تا ستاره جلوییم!"]),
            (static context => GetBattleLead(context) is < 0 and var stars
                ? [GetQuestionAuthorName(context), -stars]
                : null, ["{0} جان {1} تا ستاره عقبیم، کمک کن"]),
            (GetTemplateValuesAboutQuestionAuthor, ["{0} جان تو نبرد فقط ستاره حسابه"]),
        ]),
        ("سخت", [(GetTemplateValuesAboutQuestionAuthor, ["{0} جان یه کمکی با خودت ببر", "{0} جان عجله نکن، هر حرکت رو نگاه کن"])]),
        ("کسی", [(GetTemplateValuesAboutQuestionAuthor, ["{0} جان من هستم", "من اینجام {0} جان"])]),
        ("", [(GetTemplateValuesAboutQuestionAuthor, ["{0} جان منم نمیدونم، شاید بچه ها بدونن", "سوال خوبیه {0} جان", "{0} جان امتحان کن به ما هم بگو"])]),
    ];

    private static readonly string[] questionWords = ["چطور", "چجور", "چرا", "کجا", "چند", "آیا", "کسی"];

    public static bool IsQuestion(string text) => text.AsSpan().ContainsAny('؟', '?') || Array.Exists(questionWords, word => ContainsWord(text, word));

    /// <summary>Chooses a remark about the least recently mentioned subject. Null if all possible remarks were used this week.</summary>
    public static string? ChooseRemark(ChatContext context)
    {
        var lastUseTimes = context.Group.Said;
        // Allow chat lines again a week after their last use. Abs() also removes timestamps far in the future, which were saved while the player's clock was
        // wrong.
        foreach (var oldLine in lastUseTimes.Where(line => Math.Abs(context.Time - line.Value) >= ServerState.SecondsPerWeek).ToArray())
            lastUseTimes.Remove(oldLine.Key);
        Subject[] shuffledTopics = [.. remarksByTopic];
        context.Random.Shuffle(shuffledTopics);
        foreach (var (getTemplateValues, lines) in shuffledTopics.OrderBy(subject => subject.Lines.Max(line => lastUseTimes.GetValueOrDefault(line))))
        {
            var unusedLines = Array.FindAll(lines, line => !lastUseTimes.ContainsKey(line));
            if (unusedLines.Length == 0 || getTemplateValues(context) is not { } templateValues) continue;
            var line = unusedLines[context.Random.Next(unusedLines.Length)];
            lastUseTimes[line] = context.Time;
            return InsertTemplateValues(line, templateValues);
        }
        return null;
    }

    /// <summary>Chooses the least recently used answer that fits the question, and addresses the player by name.</summary>
    public static string AnswerQuestion(ChatContext context, string question)
    {
        var answers = Array.Find(answersByQuestionWord, candidate => candidate.Word.Length == 0 || ContainsWord(question, candidate.Word)).Answers;
        var (getTemplateValues, lines) = answers.First(subject => subject.Facts(context) != null);
        var line = lines.MinBy(line => context.Group.Said.GetValueOrDefault(line))!;
        context.Group.Said[line] = context.Time;
        return InsertTemplateValues(line, getTemplateValues(context)!);
    }

    /// <summary>Also finds the word with an ending, such as «سخته» for «سخت», but not inside another word, such as «آیا» in «خدایا».</summary>
    private static bool ContainsWord(string text, string word) => text.Split([' ', '،', '.', ',', '!', '؟', '?'])
        .Any(part => PersianText.NormalizeForSearch(part).StartsWith(PersianText.NormalizeForSearch(word), StringComparison.Ordinal));

    /// <summary>Inserts values, such as a name or a level, into a chat line. Before «جان» (dear), a full name is shortened to the first name.</summary>
    public static string InsertTemplateValues(string template, params object[] templateValues) => string.Format(CultureInfo.InvariantCulture, template,
        [.. templateValues.Select(
            (templateValue, index) => templateValue is string name && template.Contains($"{{{index}}} جان") ? name.Split(' ')[0] : templateValue)]);

    // ---- values to insert into the chat lines above. If a method returns null, its chat lines can't be used

    /// <summary>False for players who have won the last normal level. They continue with rounds of old levels.</summary>
    private static bool IsWinningNewLevels(ServerPlayer player) => player.Cup == 0;

    private static string GetQuestionAuthorName(ChatContext context) => context.QuestionAuthor?.Name ?? "";

    private static object[] GetTemplateValuesAboutQuestionAuthor(ChatContext context) => [GetQuestionAuthorName(context)];

    /// <summary>
    /// Returns the name and level of a random other member. If real players have won a level within a day, one of them is chosen half of the time.
    /// </summary>
    private static object[]? GetTemplateValuesAboutOtherMember(ChatContext context)
    {
        var others = context.Members.Where(member => member != context.Speaker && member.Level > 0 && IsWinningNewLevels(member)
                && (member.IsSimulated || Math.Abs(context.Time - member.LastLevelWonAt) < ServerState.SecondsPerDay))
            .ToLookup(static member => member.IsSimulated);
        ServerPlayer[] candidates = [.. others[!others[false].Any() || context.Random.Next(2) == 0]];
        if (candidates.Length == 0) return null;
        var otherMember = candidates[context.Random.Next(candidates.Length)];
        return [otherMember.Name, otherMember.Level];
    }

    private static object[]? GetTemplateValuesAboutHigherLevelMember(ChatContext context) =>
        context.Members.LastOrDefault(member => member.Level - context.Speaker.Level is > 0 and <= MaxLeadToCatchUp) is { } next
        ? [next.Name, next.Level - context.Speaker.Level]
        : null;

    private static object[]? GetTemplateValuesAboutStrongestMember(ChatContext context) =>
        context.Members is [var strongest, var second, ..] && strongest != context.Speaker && strongest.Level > second.Level
        ? [strongest.Name, strongest.Level]
        : null;

    private static object[]? GetTemplateValuesAboutHeartGivenToSpeaker(ChatContext context) =>
        context.Group.Wishes.Find(groupRequest => groupRequest.Code == context.Speaker.Code) is { } groupRequest
            && FindHelperName(context, groupRequest) is { } helper ? [helper] : null;

    private static object[]? GetTemplateValuesAboutHeartGivenToOtherMember(ChatContext context) =>
        context.Group.Wishes.Find(groupRequest => groupRequest.Code != context.Speaker.Code && FindHelperName(context, groupRequest) != null)
            is { } groupRequest ? [FindHelperName(context, groupRequest)!, groupRequest.Name] : null;

    private static object[]? GetTemplateValuesAboutHeartRequest(ChatContext context) =>
        context.Group.Wishes.Find(groupRequest => !groupRequest.IsForEntry && groupRequest.Code != context.Speaker.Code) is { } groupRequest
        ? [groupRequest.Name]
        : null;

    private static object[]? GetTemplateValuesAboutNewcomer(ChatContext context) =>
        context.Members.Where(member => member != context.Speaker && member.Joined > context.Time - ServerState.SecondsPerDay)
            .MaxBy(static member => member.Joined) is { } newest
            ? [newest.Name]
            : null;

    private static string? FindHelperName(ChatContext context, HeartOrJoinRequest groupRequest) =>
        Array.Find(context.Members, member => member != context.Speaker && groupRequest.Helpers.Contains(member.Code))?.Name;

    private static int? GetBattleLead(ChatContext context) => context.BattleStanding?.Lead;

    private static string? GetBattleRivalName(ChatContext context) => context.BattleStanding?.Rival;

    /// <param name="Members">The group's members, sorted by points, the highest first.</param>
    public sealed record ChatContext(PlayerGroup Group, ServerPlayer[] Members, ServerPlayer Speaker, Random Random, long Time)
    {
        /// <summary>The player whose question is answered. Null if the message isn't an answer.</summary>
        public ServerPlayer? QuestionAuthor { get; init; }

        /// <summary>By how many stars the group leads in its battle, and the name of the rival group. Null if no battle is running.</summary>
        public (int Lead, string Rival)? BattleStanding { get; init; }
    }
}
