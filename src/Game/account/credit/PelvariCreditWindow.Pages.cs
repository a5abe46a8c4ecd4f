/*
 * Draws the window's pages from the last server response, held in `data`. A Show method calls
 * NewPage, which makes its page the current and only visible one, restarts the page's element
 * counters and draws the header; the method then adds its own elements in a fixed order. Pages and
 * elements are built once and reused, so values that can change go through AddOrUpdateLabel, Fill
 * or Active, while static texts, rectangles and button actions stay as first created. Most buttons
 * lead straight to another Show method; Retry, Refresh and Acknowledge can start a request.
 */
using static Tarnvik.Account.PrizeCreditWindowStyle;
using static Tarnvik.Account.PrizeCreditTexts;

namespace Tarnvik.Account;

/// <summary>This part contains the texts and layout of the window's ten pages.</summary>
public sealed partial class PelvariCreditWindow
{
    private const string DefaultPageTitle = "اعتبار پلواری", CreditAtMaximumText = "به سقف اعتبار رسیدهاید";
    /// <summary>
    /// ShowHistory builds this many rows even when there are fewer awards, and leaves out awards
    /// beyond it.
    /// </summary>
    private const int HistoryRowCount = 8;

    /// <summary>
    /// Holds one view per page kind, created on first use and kept as long as the window, so
    /// returning to a page only updates it.
    /// </summary>
    private readonly Dictionary<PrizeCreditPageKind, PrizeCreditWindowPage> pageViews = [];

    /// <summary>
    /// While the response has no credit, each read returns a new default object, so a value written
    /// to it would be lost.
    /// </summary>
    private Credit Credit => data.credit ?? new();
    /// <summary>
    /// Zero or a negative maximum counts as missing and falls back to the default.
    /// </summary>
    private int MaximumPercent => Credit.max_percent > 0 ? Credit.max_percent : Credit.DefaultMaxPercent;
    private bool CanCreditGrow => Credit.credit_percent < MaximumPercent;

    /// <summary>
    /// Starts a page; call it before adding any element. The title and the tab choice must stay the
    /// same for a given page kind, because the title and buttons are created only on its first
    /// visit. The Close button acts like the back key.
    /// </summary>
    private PrizeCreditWindowPage NewPage(string title, PrizeCreditPageKind index, bool showsTabs = false)
    {
        // GoToPreviousPage chooses its target by this value, so it must change together with the
        // visible page.
        currentPage = index;
        if (!pageViews.TryGetValue(index, out var page)) design.Add(pageViews[index] = page = new PrizeCreditWindowPage($"Page_{(int)index}"));
        foreach (var otherPage in pageViews.Values) otherPage.Active = otherPage == page;
        // Without this reset, the second visit would look for "#1" keys instead of "#0" and add a
        // duplicate of every element on top of the old ones.
        page.PrepareToReuseElements();
        page.Pic("HeaderPlaque", HeaderSpriteName, HeaderRect);
        page.Pic("Brand", CrestSpriteName, CrestRect);
        page.AddStaticLabel("Title", title, TitleRect, 30, Title, backgroundSpriteName: HeaderSpriteName);
        page.Button("Close", CloseSpriteName, "", CloseButtonRect, GoToPreviousPage);
        if (!showsTabs) return page;
        Tab("MyCreditTab", "اعتبار من", PrizeCreditPageKind.Main, ShowMain);
        Tab("GrowthTab", "افزایش اعتبار", PrizeCreditPageKind.Growth, ShowGrowth);
        Tab("PrizeExampleTab", "مثال جایزه", PrizeCreditPageKind.Example, ShowExample);
        return page;

        // The enum value doubles as the tab's position: Main is 0, Growth 1 and Example 2. The
        // sprite is chosen once, which suffices because each page has its own tabs and its
        // selected tab never changes.
        void Tab(string name, string label, PrizeCreditPageKind targetPage, Action show) =>
            page.Button(name, targetPage == index ? SelectedTabSpriteName : PalePanelSpriteName, label, GetTabRect((int)targetPage), show, 20);
    }

    /// <summary>
    /// Shared by the loading and error pages. The text is rewritten on each call, since the same
    /// error page can show different messages.
    /// </summary>
    private PrizeCreditWindowPage ShowMessage(string text, PrizeCreditPageKind index)
    {
        var page = NewPage(DefaultPageTitle, index);
        Element[] content =
            [page.Pic("Crest", CrestSpriteName, (190, 290, 220, 220)), page.AddOrUpdateLabel("Message", text, (60, 550, 480, 90), 24, Brown)];
        if (index != PrizeCreditPageKind.Loading) return page;
        // Show the loading message only if the server doesn't respond at once. Otherwise, the message would just flash up.
        foreach (var part in content)
        {
            // The page is reused, so an earlier fade may have left these elements visible.
            // Resetting them makes the delay work every time.
            part.Alpha = 0;
            part.FadeTo(1, 0.16f).WithDelay(0.2f);
        }
        return page;
    }

    /// <summary>
    /// Retry requests the credit again, whichever action led to the error.
    /// </summary>
    private void ShowError(string text) =>
        ShowMessage(text, PrizeCreditPageKind.Error).Button("Retry", GreenButtonSpriteName, "تلاش دوباره", (100, 850, 400, 96), () => Request(GetCreditAction));

    /// <summary>
    /// Needed so that ShowMain can be passed as an Action; an optional parameter on the other
    /// overload would not allow that.
    /// </summary>
    private void ShowMain() => ShowMain(ackFailed: false);

    /// <summary>
    /// Shows the summary from the current data. ackFailed is true only when HandleCreditResponse
    /// learns that the confirmation failed.
    /// </summary>
    private void ShowMain(bool ackFailed)
    {
        var page = NewPage(DefaultPageTitle, PrizeCreditPageKind.Main, showsTabs: true);
        page.Pic("Crest", CrestSpriteName, (60, 254, 210, 205));
        page.AddStaticLabel("CurrentTitle", "اعتبار فعلی شما", (280, 270, 250, 42), 24, Brown);
        page.AddOrUpdateLabel("CurrentPercent", FormatPercent(Credit.credit_percent), (270, 310, 270, 105), 78, Pink);
        page.AddStaticLabel("AccountBenefit", "امتیاز ویژهٔ حساب شما", (275, 420, 260, 30), 17, Brown);
        page.Card((63, 478, 474, 93));
        page.AddOrUpdateLabel("ProgressTitle", CanCreditGrow ? "امتیاز باقیمانده تا درصد بعد" : CreditAtMaximumText, (155, 485, 360, 33), 19, Brown);
        page.AddOrUpdateLabel("Remaining", FormatNumber(Credit.points_to_next), (82, 484, 80, 35), 24, Green);
        // The bar shows the part of the next percent already earned: with 100 points per percent
        // and 30 to go, 1 - 0.3 = 0.7. The cast avoids integer division, which would turn 30 / 100
        // into 0. At the maximum the bar is full.
        page.Fill("Progress", (88, 536, 424, 15), CanCreditGrow ? 1 - (float)Credit.points_to_next / Credit.PointsPerPercent : 1);
        page.AddStaticLabel("BenefitTitle", "اعتبار چه فایدهای دارد؟", (65, 598, 470, 42), 27, Brown);
        page.AddStaticLabel("Condition", "اگر برندهٔ جایزهٔ نقدی شوید،", (65, 651, 470, 36), 23, Brown);
        page.AddStaticLabel("Benefit", "به اندازهٔ درصد اعتبار، جایزهٔ بیشتری میگیرید", (65, 694, 470, 40), 22, Pink);
        page.Button("InitialDetails", PalePanelSpriteName, "جزئیات اعتبار شروع", (90, 758, 420, 64), ShowInitial, 22);
        // Both notices occupy the same rectangle, so at most one may be visible. They are set on
        // each visit because a reused page would otherwise keep the notice from an earlier
        // failure.
        page.SetAckNotice(visible: ackFailed);
        page.SetPrizeDisclaimerVisible(visible: !ackFailed);
        page.Button("Grow", GreenButtonSpriteName, "چطور بیشترش کنم؟", FooterButtonRect, ShowGrowth);
    }

    private void ShowGrowth()
    {
        // Missing growth data and data marked unavailable are treated alike and lead to a separate
        // page kind, so the elements of the two layouts never mix.
        if (data.growth is not { available: true } growth)
        {
            ShowNoGrowth();
            return;
        }
        // Disabled growth takes precedence over the maximum: a player at the maximum still reads
        // that earning is off.
        var status = !growth.enabled ? "کسب امتیاز جدید فعلاً فعال نیست" : CanCreditGrow ? "با فعالیت در بازی، اعتبارت را بیشتر کن" : CreditAtMaximumText;
        var page = NewPage(DefaultPageTitle, PrizeCreditPageKind.Growth, showsTabs: true);
        page.AddStaticLabel("GrowthTitle", "پیشرفت این ماه شما", (65, 245, 470, 42), 27, Brown);
        page.AddOrUpdateLabel("Period", FormatMonth(growth.period_key), (230, 289, 140, 30), 20, Brown);
        page.AddOrUpdateLabel("GrowthStatus", status, (60, 322, 480, 32), 18, Pink);
        // The cards are 100 high and start 110 apart, which leaves a gap of 10.
        page.GrowthProgress("ActiveDays", "active_calendar", "روزهای فعال", growth.active_points, growth.active_cap, 368);
        page.GrowthProgress("LevelProgress", "game_progress", "مراحل و کاپهای تازه", growth.progress_points, growth.progress_cap, 478);
        page.GrowthProgress("DailyChallenges", "club_crown", "چالشها و جامهای روزانه", growth.achievement_points, growth.achievement_cap, 588);
        page.AddStaticLabel("Conversion", "هر ۱۰۰ امتیاز = یک درصد اعتبار", (65, 704, 470, 36), 22, Brown);
        page.AddStaticLabel("MonthlyNote", "سقفهای ماهانه با شروع ماه شمسی تازه میشوند", (60, 739, 480, 29), 16, Brown);
        page.Button("Rules", PalePanelSpriteName, "روش کسب امتیاز", (63, 790, 227, 65), ShowRules, 21);
        page.Button("History", PalePanelSpriteName, "آخرین افزایشها", (310, 790, 227, 65), ShowHistory, 21);
        page.Button("Example", GreenButtonSpriteName, "مثال جایزه را ببین", FooterButtonRect, ShowExample);
    }

    /// <summary>
    /// Keeps the tabs, but none is drawn as selected, because NoGrowth matches no tab's target.
    /// After a successful refresh the player lands on the main or initial page, not on the growth
    /// page.
    /// </summary>
    private void ShowNoGrowth()
    {
        var page = NewPage(DefaultPageTitle, PrizeCreditPageKind.NoGrowth, showsTabs: true);
        page.Pic("Crest", CrestSpriteName, (190, 490, 220, 220));
        page.AddStaticLabel("GrowthUnavailable", "اطلاعات افزایش اعتبار فعلاً در دسترس نیست", (60, 390, 480, 70), 22, Brown);
        page.Button("Refresh", GreenButtonSpriteName, "تلاش دوباره", FooterButtonRect, () => Request(GetCreditAction));
    }

    /// <summary>
    /// Explains the bonus with sample amounts from the response, or with the default example if
    /// there are none. The player's own percentage is not used.
    /// </summary>
    private void ShowExample()
    {
        var example = data.example ?? PrizeExample.Default;
        var page = NewPage(DefaultPageTitle, PrizeCreditPageKind.Example, showsTabs: true);
        page.AddStaticLabel("ExampleTitle", "اعتبار چقدر به جایزه اضافه میکند؟", (60, 250, 480, 42), 23, Brown);
        page.Pic("Cash", "cash_prize", (62, 300, 218, 174));
        page.AddStaticLabel("SampleLabel", "یک مثال با اعتبار", (285, 313, 245, 40), 22, Brown);
        page.AddOrUpdateLabel("SamplePercent", FormatPercent(example.percent), (285, 355, 245, 95), 76, Pink);
        page.AddStaticLabel("NotActual", "این درصد فقط برای مثال است", (280, 451, 255, 30), 16, Brown);
        // The cards span x 63 to 289 and 311 to 537. The plus sign, centred at 300, covers the gap
        // between them.
        AddAmount("Base", "جایزهٔ اصلی", example.prize_toman, 311, Brown);
        AddAmount("Bonus", "جایزهٔ اضافه", example.bonus_toman, 63, Green);
        page.Pic("Plus", "a2_plas", (282, 550, 36, 36));
        page.AddStaticLabel("Equals", "=", (270, 647, 60, 40), 32, Brown);
        page.Card((63, 704, 474, 119));
        page.AddStaticLabel("TotalTitle", "مجموع جایزه در این مثال", (100, 713, 400, 36), 23, Brown);
        // The total is shown as received, not added up here, so the example's three amounts must
        // already agree.
        page.AddOrUpdateLabel("TotalValue", Money(example.total_toman), (95, 758, 410, 47), 40, Pink);
        // The disclaimer starts at y 846, so the condition moves up from 837 to 822 and gets a
        // lower box when both are shown. The rectangle counts only when the label is created;
        // later visits ignore it.
        PrizeCreditWindowRect condition = PrizeCreditWindowPage.IsPrizeDisclaimerNeeded ? (55, 822, 490, 28) : (55, 837, 490, 34);
        page.AddStaticLabel("ExampleCondition", "این مبلغ فقط در صورت برندهشدن جایزهٔ اصلی است", condition, 17, Brown);
        page.SetPrizeDisclaimerVisible(visible: true);
        page.Button("BackToCredit", GreenButtonSpriteName, "بازگشت به اعتبار من", FooterButtonRect, ShowMain);

        void AddAmount(string name, string label, long toman, float x, Color color)
        {
            page.Card((x, 504, 226, 128));
            page.AddStaticLabel(name + "Label", label, (x + 9, 514, 208, 32), 20, color);
            page.AddOrUpdateLabel(name + "Value", Money(toman), (x + 7, 553, 212, 36), 27, color);
            page.AddStaticLabel(name + "Unit", "تومان", (x + 9, 598, 208, 25), 15, color);
        }
    }

    /// <summary>
    /// Breaks down the starting credit. It opens by itself until the player has confirmed it, and
    /// later from the main page's details button. The footer button, the Close button and the back
    /// key all leave through Acknowledge.
    /// </summary>
    private void ShowInitial()
    {
        var page = NewPage("اعتبار شروع شما", PrizeCreditPageKind.Initial);
        page.AddStaticLabel("Intro", "همراهیات با مروسک پلواری حساب شده!", (50, 188, 500, 48), 22, Brown);
        page.Pic("Crest", CrestSpriteName, (78, 251, 180, 180));
        page.AddOrUpdateLabel("InitialPercent", FormatPercent(Credit.initial_credit_percent), (285, 265, 230, 100), 80, Pink);
        page.AddStaticLabel("InitialLabel", "اعتبار شروع شما", (270, 377, 255, 40), 20, Brown);
        page.Row("BasePoints", "امتیاز پایه", Credit.base_points, 460);
        page.Row("AccountHistory", "مدت همراهی با بازی", Credit.age_points, 531);
        page.Row("Achievements", "دستاوردها و افتخارات", Credit.achievement_points, 602);
        // This figure comes from the server and is not the sum of the rows above as computed here.
        page.Row("InitialTotal", "امتیاز نهایی شروع", Credit.legacy_points, 673);
        page.AddStaticLabel("InitialNote", "این اعتبار یکبار از فعالیتهای قبلیات حساب شده.", (60, 773, 480, 60), 22, Brown);
        page.SetPrizeDisclaimerVisible(visible: true);
        page.Button("AcceptInitial", GreenButtonSpriteName, "متوجه شدم", FooterButtonRect, Acknowledge);
    }

    private void ShowRules()
    {
        // Without growth data the call does nothing and the current page stays. The check comes
        // before NewPage, so no half-filled page appears.
        if (data.growth is not { } rules) return;
        var levels = $"هر {FormatNumber(rules.progress_units_per_point)} تا:\n۱ امتیاز";
        var stars = $"اول: {FormatNumber(rules.star_first)} امتیاز\nدوم: {FormatNumber(rules.star_second)} امتیاز\nسوم: {FormatNumber(rules.star_third)} امتیاز";
        var cups = $"۳۰ برد: {FormatNumber(rules.cup30)}\n۵۰ برد: {FormatNumber(rules.cup50)}\n۱۰۰ برد: {FormatNumber(rules.cup100)}";
        var page = NewPage("چطور امتیاز بگیرم؟", PrizeCreditPageKind.Rules);
        page.AddStaticLabel("UnitsLabel", "فعالیت کن و اعتبارت رو بیشتر کن", (63, 181, 474, 45), 25, Brown);
        page.RuleCard("Active", "هر روز فعال", "روزی که پیشرفت یا دستاورد\nتازه داشته باشی", $"{FormatNumber(rules.active_day_points)} امتیاز", 243);
        page.RuleCard("Progress", "مرحلهها و کاپهای تازه", "فقط پیشرفت تازه حساب میشه", levels, 365);
        page.RuleCard("Daily", "برد چالش روزانه", "روزی یک برد حساب میشه", $"{FormatNumber(rules.daily_win_points)} امتیاز", 487);
        // The empty note makes RuleCard move the title down towards the middle. The smaller reward
        // size is for the three lines of text here and in the next card.
        page.RuleCard("Star", "سه نفر برتر جام ستاره", "", stars, 609, rewardSize: 20);
        page.RuleCard("Cup", "جامهای روزانهٔ کلاب", "جامهای ۳۰، ۵۰ و ۱۰۰ برد", cups, 731, rewardSize: 20);
        page.Button("Milestones", GreenButtonSpriteName, "پاداشهای ویژه", FooterButtonRect, ShowMilestones);
    }

    /// <summary>
    /// Like ShowRules, it leaves the current page in place if there is no growth data.
    /// </summary>
    private void ShowMilestones()
    {
        if (data.growth is not { } rules) return;
        var page = NewPage("پاداشهای ویژه", PrizeCreditPageKind.Milestones);
        page.AddStaticLabel("ClubTitle", "اولین دریافت تندیسهای همراهی کلاب", (60, 188, 480, 45), 23, Brown);
        page.Row("ClubSevenDays", "یار پلواری؛ هفت روز", rules.club7, 251);
        page.Row("ClubThirtyDays", "استاد پلواری؛ سی روز", rules.club30, 324);
        page.Row("ClubHundredDays", "پادشاه پلواری؛ صد روز", rules.club100, 397);
        page.AddStaticLabel("CashTitle", "پیشرفت در چالش نقدیِ مشمول اعتبار", (60, 489, 480, 42), 23, Brown);
        // RuleRow uses the same element names for every row, so its calls are told apart by order
        // alone. Skipping the first one on some visits would write the second row's values into
        // the first row.
        page.RuleRow("گامهای سوم، ششم و هشتم", FormatNumberList(rules.cash_step3, rules.cash_step6, rules.cash_step8),
            "امتیازها به ترتیب گامها از چپ به راست هستند", 548);
        page.RuleRow("گامهای نهم و دهم", FormatNumberList(rules.cash_step9, rules.cash_step10), "هر گام یکبار در همان چالش امتیاز دارد", 650);
        page.AddStaticLabel("MilestoneNote", "این پاداشها جدا از سقفهای ماهانه هستند", (60, 764, 480, 34), 18, Green);
        page.AddStaticLabel("OldAchievements", "دستاوردهای پیش از فعالسازی، دوباره امتیاز نمیگیرند", (60, 807, 480, 42), 17, Brown);
        AddBackToGrowthButton(page);
    }

    /// <summary>
    /// Lists the first awards in the order received, without sorting. Missing growth data counts as
    /// an empty list, which shows the crest and the message instead of rows.
    /// </summary>
    private void ShowHistory()
    {
        var awards = data.growth?.recent ?? [];
        var page = NewPage("آخرین افزایشها", PrizeCreditPageKind.History);
        page.AddStaticLabel("TimeZone", "افزایشها برحسب امتیاز؛ زمان به وقت تهران", (65, 185, 470, 38), 20, Brown);
        page.Pic("EmptyCrest", CrestSpriteName, (215, 275, 170, 170)).Active = awards.Length == 0;
        page.AddStaticLabel("EmptyHistory", "هنوز افزایش امتیازی ثبت نشده است", (60, 450, 480, 60), 23, Brown).Active = awards.Length == 0;
        // All rows are added on each visit, even unused ones, so that the n-th "Source" label
        // always belongs to the n-th row. Unused rows are filled from an empty award and hidden.
        for (var i = 0; i < HistoryRowCount; i++)
        {
            var award = awards.ElementAtOrDefault(i) ?? new();
            // Each row is 69 high plus a gap of 7: row 0 starts at 244 and row 7 at 776, ending at
            // 845.
            var y = 244 + 76 * i;
            Element[] row =
            [
                page.Card((63, y, 474, 69)),
                page.AddOrUpdateLabel("Source", SourceTitle(award.source_code), (197, y + 2, 326, 31), 20, Brown),
                page.AddOrUpdateLabel("Date", Digits(award.date_tehran), (199, y + 37, 321, 24), 16, Brown),
                page.AddOrUpdateLabel("Award", "+" + FormatNumber(award.points_delta), (78, y + 9, 110, 44), 29, Green),
            ];
            // With three awards, rows 0 to 2 are visible and rows 3 to 7 hidden. Setting both
            // states also corrects rows left over from a longer or shorter list.
            foreach (var part in row) part.Active = i < awards.Length;
        }
        AddBackToGrowthButton(page);
    }

    private void AddBackToGrowthButton(PrizeCreditWindowPage page) =>
        page.Button("BackGrowth", GreenButtonSpriteName, "بازگشت به افزایش اعتبار", FooterButtonRect, ShowGrowth);
}
