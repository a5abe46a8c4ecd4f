/*
 * Builds the credit window and fills it from a server request. Open shows the element tree that
 * Build returns, finds the EtebarPelvariPanel on its root and passes the reply to that panel.
 * Build hands the panel its labels, tabs and pages in ViewReferences, and FillPages puts those
 * same objects on the pages, so whatever the panel writes later appears without a rebuild. The
 * helpers at the end turn a rectangle in design units, a size and a colour into an element.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Account.CreditStyle;

namespace Tarnvik.Account;

/// <summary>What the small panel looks like, and where it gets its figures.</summary>
internal static class EtebarPelvariView
{
    private const int TimeoutSeconds = 20;

    /// <summary>
    /// The panel is also the key of the request, so closing the window cancels a request that is
    /// still running. The close handler is added before the request starts.
    /// </summary>
    public static void Open(Page page)
    {
        var panel = page.Windows.Open(Build()).Get<EtebarPelvariPanel>()!;
        panel.OnClosed.Add(() => page.Server.CancelRequest(panel));
        Response.Request(page.Server, panel, "get", TimeoutSeconds, (reply, _) =>
        {
            // A missing reply, a missing credit or a negative figure clears the panel, which then
            // shows "--". The reply holds the points still to go, but SetData wants the whole
            // target: 740 points with 160 to go give 900. The lower limit of 1 matters for 0 + 0,
            // because SetData throws on a target of 0.
            if (reply?.credit is not { credit_percent: >= 0, total_points: >= 0 } credit) panel.ClearData();
            else panel.SetData(credit.credit_percent, credit.total_points, Math.Max(1, credit.total_points + credit.points_to_next));
        });
    }

    private static Element Build()
    {
        // These three words set the number and order of the labels, pages and tabs, which
        // SelectPage reads with one shared index. The labels come first because the tab buttons
        // take them as children.
        var tabLabels = Array.ConvertAll(["اعتبار من", "افزایش اعتبار", "مثال جایزه"], static word => ButtonLabel(word, 20, Brown));
        var views = new EtebarPelvariPanel.ViewReferences(
            pages: [.. tabLabels.Select(static (_, i) => new Element($"page_{i}") { Anchor = Anchor.Stretch })],
            tabs: [.. tabLabels.Select(static (label, i) => TabBox(i).ApplyTo(new Button($"tab_{i}", PalePanelImage) { Children = [label] }))],
            tabLabels,
            currentPercent: ValueLabel("currentPercent", (150, 560, 300, 105), 78, Pink),
            benefitPercent: ValueLabel("benefitPercent", (150, 390, 300, 105), 78, Pink),
            currentPoints: ValueLabel("currentPoints", (88, 748, 120, 35), 24, Green),
            targetPoints: ValueLabel("targetPoints", (392, 748, 120, 35), 24, Brown),
            status: ValueLabel("status", (100, 670, 400, 36), 20, Brown),
            progressFill: Picture(BarFillImage, (90, 800, 420, 11)),
            examplePercent: ValueLabel("examplePercent", (285, 330, 245, 95), 76, Pink),
            basePrize: ValueLabel("basePrize", (77, 508, 230, 45), 27, Brown),
            extraPrize: ValueLabel("extraPrize", (77, 584, 230, 45), 27, Green),
            totalPrize: ValueLabel("totalPrize", (95, 728, 410, 54), 40, Pink));
        FillPages(views);
        // The panel has no reference to this notice and leaves its text alone. It disappears with
        // the first page when another tab is chosen.
        var notice = ValueLabel("PrizeNotice", (60, 846, 480, 30), 17, Pink);
        CreditText.Write(notice, CreditTexts.NoCashPrizeText);
        notice.Active = ServerAddress.IsLocal;
        views.pages[0].Add(notice);

        var panel = new EtebarPelvariPanel(views);
        for (var i = 0; i < views.tabs.Length; i++)
        {
            // The handler needs its own copy. With the loop variable, each tab would pass the
            // final value 3, which SelectPage clamps to 2, so the last page would always open.
            var index = i;
            views.tabs[i].Clicked.Add(() => panel.SelectPage(index));
        }
        var stage = new Element("stage")
        {
            Size = DesignSize, Components = [new SlideInAnimation()],
            Children =
            [
                Picture(FrameImage, FrameBox), Picture(HeaderImage, HeaderBox), Picture(CrestImage, BrandBox), TextLabel("اعتبار پلواری", TitleBox, 30, Title, HeaderImage),
                CloseBox.ApplyTo(new Button("btn_close", CloseImage) { Clicked = { panel.Close } }),
                FooterBox.ApplyTo(new Button("btn_ok", GreenButtonImage) { Clicked = { panel.Close }, Children = [ButtonLabel("فهمیدم", 27, Color.White, GreenButtonImage)] }),
                .. views.tabs, .. views.pages,
            ],
        };
        // The panel sits on the root because Close deactivates the element it belongs to, and the
        // shade has to vanish with the stage. The shade stays outside the stage, so the scale that
        // EtebarPelvariFit sets on the stage does not touch it.
        return new Element("EtebarPelvari")
        {
            Anchor = Anchor.Stretch, Back = panel.Close, Children = [new Cover("shade", Shade) { Components = [new BackdropFade()] }, stage],
            Components = [panel, new EtebarPelvariFit(stage)],
        };
    }

    private static void FillPages(EtebarPelvariPanel.ViewReferences views)
    {
        // The order must match the tab words in Build. The bar's background is 2 units larger than
        // the fill on each side, and the fill's full width of 420 must equal ProgressBarWidth in
        // the panel.
        Element[][] contents =
        [
            [
                Picture(CrestImage, (185, 262, 230, 230)), TextLabel("اعتبار فعلی شما", (100, 510, 400, 42), 26, Brown), views.currentPercent, views.status,
                Picture(PalePanelImage, (63, 738, 474, 97)), views.currentPoints, views.targetPoints,
                Picture(BarBackgroundImage, (88, 798, 424, 15)), views.progressFill,
            ],
            [
                TextLabel("اگر برندهٔ جایزهٔ نقدی شوید،", (65, 280, 470, 40), 25, Brown),
                TextLabel("به اندازهٔ درصد اعتبار، جایزهٔ بیشتری میگیرید", (65, 330, 470, 40), 22, Pink), views.benefitPercent,
                TextLabel("راههای افزایش اعتبار", (65, 520, 470, 42), 25, Brown),
                .. GrowthSourceRow("active_calendar", "روزهای فعال", 576), .. GrowthSourceRow("game_progress", "مراحل و کاپهای تازه", 670),
                .. GrowthSourceRow("club_crown", "چالشها و جامهای روزانه", 764),
            ],
            [
                Picture("cash_prize", (62, 275, 218, 174)), TextLabel("یک مثال با اعتبار", (285, 288, 245, 40), 22, Brown), views.examplePercent,
                Picture(PalePanelImage, (63, 500, 474, 64)), TextLabel("جایزهٔ اصلی", (330, 508, 190, 45), 21, Brown), views.basePrize,
                Picture(PalePanelImage, (63, 576, 474, 64)), TextLabel("جایزهٔ اضافه", (330, 584, 190, 45), 21, Green), views.extraPrize,
                Picture(PalePanelImage, (63, 672, 474, 150)), TextLabel("مجموع جایزه در این مثال", (100, 686, 400, 36), 23, Brown), views.totalPrize,
                TextLabel("تومان", (200, 782, 200, 26), 16, Brown),
            ],
        ];
        foreach (var (page, parts) in views.pages.Zip(contents))
        {
            page.With(parts);
        }
    }

    /// <summary>
    /// Rows are 86 high and start 94 apart, at 576, 670 and 764, which leaves gaps of 8. The icon's
    /// and label's positions follow from y, so a row moves as a whole.
    /// </summary>
    private static Element[] GrowthSourceRow(string icon, string label, float y) =>
        [Picture(PalePanelImage, (63, y, 474, 86)), Picture(icon, (452, y + 6, 72, 72)), TextLabel(label, (90, y + 20, 350, 42), 22, Brown)];

    private static Image Picture(string picture, DesignRect box) => box.ApplyTo(new Image(picture, picture));

    private static Label ValueLabel(string name, DesignRect box, float size, Color color, string ground = PalePanelImage) =>
        box.ApplyTo(ShapedLabel(name, size, color, ground));

    private static Label ButtonLabel(string label, float size, Color color, string ground = PalePanelImage) =>
        StretchOverButton(TextLabel(label, default, size, color, ground));

    /// <summary>
    /// The text goes through PersianLabels here, once, whereas the labels from ValueLabel start
    /// without text and are written later.
    /// </summary>
    private static Label TextLabel(string label, DesignRect box, float size, Color color, string ground = PalePanelImage)
    {
        var word = ValueLabel("word", box, size, color, ground);
        word.Text = PersianLabels.Get(label);
        return word;
    }
}
