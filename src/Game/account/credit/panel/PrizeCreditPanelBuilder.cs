/*
 * Creates the credit window from code and connects it to the server's figures. Open shows what
 * Build returns, takes the EtebarPelvariPanel from it and gives that panel either the values in
 * the reply or none. Build creates the changing elements first, because the panel and the page
 * layout must share the same instances; AddPageContents then spreads them over three pages among
 * fixed texts and images. After that the panel alone changes pages and figures, and the buttons
 * merely call it.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Account.PrizeCreditWindowStyle;

namespace Tarnvik.Account;

/// <summary>Creates the panel that shows the player's credit, a percentage bonus on cash prizes. The values come from the server.</summary>
internal static class PrizeCreditPanelBuilder
{
    private const int RequestTimeoutSeconds = 20;

    /// <summary>
    /// Until the reply arrives, the first two pages show "--", since useDemoDataInPlayMode stays
    /// false. The example page already calculates with the panel's Preview: 23% on 400,000,000
    /// gives 92,000,000 extra and 492,000,000 in total.
    /// </summary>
    public static void Open(MainPageController page)
    {
        var panel = page.Windows.Open(Build()).Get<EtebarPelvariPanel>()!;
        panel.OnClosed.Add(() => page.ServerClient.CancelRequest(panel));
        Response.Request(page.ServerClient, panel, "get", RequestTimeoutSeconds, (response, _) =>
        {
            // The property pattern also rejects a null response and a null credit, so these end in
            // ClearData just as negative figures do. Otherwise the target is the points reached
            // plus the points to go, and at least 1, because SetData refuses 0 and the progress
            // bar divides by this number. For 740 and 160 the target is 900, and the bar is 740 /
            // 900 of 420, about 345 units wide.
            if (response?.credit is not { credit_percent: >= 0, total_points: >= 0 } credit) panel.ClearData();
            else panel.SetData(credit.credit_percent, credit.total_points, Math.Max(1, credit.total_points + credit.points_to_next));
        });
    }

    private static Element Build()
    {
        // Labels, tabs and pages belong together by index, and SelectPage walks through them in
        // parallel, so their lengths must stay equal. Deriving the pages and tabs from this array
        // ensures that. GetTabRect places indexes 0, 1 and 2 at x = 385, 220 and 55, so the first
        // word stands on the right.
        var tabLabels = Array.ConvertAll(["اعتبار من", "افزایش اعتبار", "مثال جایزه"], static word => CreateButtonLabel(word, 20, Brown));
        var views = new EtebarPelvariPanel.ViewReferences(
            pages: [.. tabLabels.Select(static (_, i) => new Element($"page_{i}") { Anchor = Anchor.Stretch })],
            tabs: [.. tabLabels.Select(static (label, i) => GetTabRect(i).ApplyToElement(new Button($"tab_{i}", PalePanelSpriteName) { Children = [label] }))],
            tabLabels,
            currentPercent: CreateValueLabel("currentPercent", (150, 560, 300, 105), 78, Pink),
            benefitPercent: CreateValueLabel("benefitPercent", (150, 390, 300, 105), 78, Pink),
            currentPoints: CreateValueLabel("currentPoints", (88, 748, 120, 35), 24, Green),
            targetPoints: CreateValueLabel("targetPoints", (392, 748, 120, 35), 24, Brown),
            status: CreateValueLabel("status", (100, 670, 400, 36), 20, Brown),
            progressFill: CreateImage(BarFillSpriteName, (90, 800, 420, 11)),
            examplePercent: CreateValueLabel("examplePercent", (285, 330, 245, 95), 76, Pink),
            basePrize: CreateValueLabel("basePrize", (77, 508, 230, 45), 27, Brown),
            extraPrize: CreateValueLabel("extraPrize", (77, 584, 230, 45), 27, Green),
            totalPrize: CreateValueLabel("totalPrize", (95, 728, 410, 54), 40, Pink));
        AddPageContents(views);
        var notice = CreateValueLabel("PrizeNotice", (60, 846, 480, 30), 17, Pink);
        CreditText.Write(notice, PrizeCreditTexts.PrizeDisclaimerText);
        // This is decided once, while the window is built. The panel does not know the notice, so
        // neither Refresh nor SetData affects it.
        notice.Active = ServerAddress.IsLocalServer;
        views.pages[0].Add(notice);

        var panel = new EtebarPelvariPanel(views);
        for (var i = 0; i < views.tabs.Length; i++)
        {
            // The copy gives each handler its own number. A captured loop variable would be 3 for
            // all of them by the time of a click, and SelectPage would clamp that to the last
            // page.
            var index = i;
            views.tabs[i].OnClicked.Add(() => panel.SelectPage(index));
        }
        // Positions inside this element are in design units, and EtebarPelvariFit scales it as a
        // whole. A parent of 1080 × 1920 allows 1.8 by width and about 1.799 by height, and the
        // smaller factor wins, so nothing is cut off.
        var content = new Element("stage")
        {
            Size = DesignSize, Components = [new SlideInAnimation()],
            Children =
            [
                CreateImage(FrameSpriteName, FrameRect), CreateImage(HeaderSpriteName, HeaderRect), CreateImage(CrestSpriteName, CrestRect),
                CreateTextLabel("اعتبار پلواری", TitleRect, 30, Title, HeaderSpriteName),
                CloseButtonRect.ApplyToElement(new Button("btn_close", CloseSpriteName) { OnClicked = { panel.Close } }),
                FooterButtonRect.ApplyToElement(
                    new Button("btn_ok", GreenButtonSpriteName)
                    {
                        OnClicked = { panel.Close }, Children = [CreateButtonLabel("فهمیدم", 27, Color.White, GreenButtonSpriteName)]
                    }),
                .. views.tabs, .. views.pages,
            ],
        };
        // The close button, the footer button and the back key share panel.Close, which hides this
        // root and raises OnClosed, the signal that cancels the request. The panel must therefore
        // be a component of the root and not of the scaled content.
        return new Element("EtebarPelvari")
        {
            Anchor = Anchor.Stretch, BackKeyAction = panel.Close,
            Children = [new FullScreenCover("shade", BackdropColor) { Components = [new BackdropFadeIn()] }, content],
            Components = [panel, new EtebarPelvariFit(content)],
        };
    }

    private static void AddPageContents(EtebarPelvariPanel.ViewReferences views)
    {
        // One inner array per page, in the order of the tabs. Backgrounds are listed before the
        // labels that lie on them. The elements from views are the ones the panel writes to, so
        // they must be reused here and not created again.
        Element[][] contents =
        [
            [
                CreateImage(CrestSpriteName, (185, 262, 230, 230)), CreateTextLabel("اعتبار فعلی شما", (100, 510, 400, 42), 26, Brown), views.currentPercent,
                views.status,
                CreateImage(PalePanelSpriteName, (63, 738, 474, 97)), views.currentPoints, views.targetPoints,
                CreateImage(BarBackgroundSpriteName, (88, 798, 424, 15)), views.progressFill,
            ],
            [
                CreateTextLabel("اگر برندهٔ جایزهٔ نقدی شوید،", (65, 280, 470, 40), 25, Brown),
                CreateTextLabel("به اندازهٔ درصد اعتبار، جایزهٔ بیشتری میگیرید", (65, 330, 470, 40), 22, Pink), views.benefitPercent,
                CreateTextLabel("راههای افزایش اعتبار", (65, 520, 470, 42), 25, Brown),
                .. CreateBonusSourceRow("active_calendar", "روزهای فعال", 576), .. CreateBonusSourceRow("game_progress", "مراحل و کاپهای تازه", 670),
                .. CreateBonusSourceRow("club_crown", "چالشها و جامهای روزانه", 764),
            ],
            [
                CreateImage("cash_prize", (62, 275, 218, 174)), CreateTextLabel("یک مثال با اعتبار", (285, 288, 245, 40), 22, Brown), views.examplePercent,
                CreateImage(PalePanelSpriteName, (63, 500, 474, 64)), CreateTextLabel("جایزهٔ اصلی", (330, 508, 190, 45), 21, Brown), views.basePrize,
                CreateImage(PalePanelSpriteName, (63, 576, 474, 64)), CreateTextLabel("جایزهٔ اضافه", (330, 584, 190, 45), 21, Green), views.extraPrize,
                CreateImage(PalePanelSpriteName, (63, 672, 474, 150)), CreateTextLabel("مجموع جایزه در این مثال", (100, 686, 400, 36), 23, Brown),
                views.totalPrize,
                CreateTextLabel("تومان", (200, 782, 200, 26), 16, Brown),
            ],
        ];
        // Zip stops at the shorter sequence, so a fourth tab without a fourth array here would
        // open an empty page without any error.
        foreach (var (page, parts) in views.pages.Zip(contents))
        {
            page.WithChildren(parts);
        }
    }

    /// <summary>
    /// The row takes 86 units from y, and the icon stands at the right with the text ending 12
    /// units before it, at 440. Callers space the rows 94 apart.
    /// </summary>
    private static Element[] CreateBonusSourceRow(string iconSpriteName, string text, float y) =>
        [CreateImage(PalePanelSpriteName, (63, y, 474, 86)), CreateImage(iconSpriteName, (452, y + 6, 72, 72)),
            CreateTextLabel(text, (90, y + 20, 350, 42), 22, Brown)];

    private static Image CreateImage(string spriteName, PrizeCreditWindowRect rect) => rect.ApplyToElement(new Image(spriteName, spriteName));

    /// <summary>
    /// The label has no text yet. The background's name only selects the outline, and the pale
    /// panel gets none. Long text may shrink by up to 4, but not below 16: a size of 78 can fall to
    /// 74, and 17 to 16.
    /// </summary>
    private static Label CreateValueLabel(
        string name, PrizeCreditWindowRect rect, float size, Color color, string backgroundSpriteName = PalePanelSpriteName) =>
        rect.ApplyToElement(CreatePersianLabel(name, size, color, backgroundSpriteName));

    /// <summary>
    /// The empty rectangle is harmless only in this order: StretchLabelOverButton runs last and
    /// makes the label fill its button, less the margins.
    /// </summary>
    private static Label CreateButtonLabel(string text, float size, Color color, string backgroundSpriteName = PalePanelSpriteName) =>
        StretchLabelOverButton(CreateTextLabel(text, default, size, color, backgroundSpriteName));

    private static Label CreateTextLabel(string text, PrizeCreditWindowRect rect, float size, Color color, string backgroundSpriteName = PalePanelSpriteName)
    {
        var label = CreateValueLabel("word", rect, size, color, backgroundSpriteName);
        label.Text = PersianLabels.Get(text);
        return label;
    }
}
