using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Account.CreditParts;

namespace Tarnvik.Account;

/// <summary>What the small panel looks like, and where it gets its figures.</summary>
internal static class EtebarPelvariView
{
    private const int Patience = 20;

    public static void Open(Page page)
    {
        var panel = page.Windows.Open(Build()).Get<EtebarPelvariPanel>()!;
        panel.OnClosed.Add(() => page.Server.Drop(panel));
        Response.Ask(page.Server, panel, "get", Patience, (reply, _) =>
        {
            if (reply?.credit is not { credit_percent: >= 0, total_points: >= 0 } credit) panel.ClearData();
            else panel.SetData(credit.credit_percent, credit.total_points, Math.Max(1, credit.total_points + credit.points_to_next));
        });
    }

    private static Element Build()
    {
        var tabLabels = Array.ConvertAll(["اعتبار من", "افزایش اعتبار", "مثال جایزه"], static word => Caption(word, 20, Brown));
        var views = new EtebarPelvariPanel.ViewReferences(
            pages: [.. tabLabels.Select(static (_, i) => new Element($"page_{i}") { Anchor = Anchor.Stretch })],
            tabs: [.. tabLabels.Select(static (label, i) => TabBox(i).Take(new Button($"tab_{i}", Pale) { Children = [label] }))],
            tabLabels,
            currentPercent: Value("currentPercent", (150, 560, 300, 105), 78, Pink),
            benefitPercent: Value("benefitPercent", (150, 390, 300, 105), 78, Pink),
            currentPoints: Value("currentPoints", (88, 748, 120, 35), 24, Green),
            targetPoints: Value("targetPoints", (392, 748, 120, 35), 24, Brown),
            status: Value("status", (100, 670, 400, 36), 20, Brown),
            progressFill: Picture(Filling, (90, 800, 420, 11)),
            examplePercent: Value("examplePercent", (285, 330, 245, 95), 76, Pink),
            basePrize: Value("basePrize", (77, 508, 230, 45), 27, Brown),
            extraPrize: Value("extraPrize", (77, 584, 230, 45), 27, Green),
            totalPrize: Value("totalPrize", (95, 728, 410, 54), 40, Pink));
        Furnish(views);
        var notice = Value("PrizeNotice", (60, 846, 480, 30), 17, Pink);
        CreditText.Write(notice, CreditWords.NoPrize);
        notice.Active = ServerAddress.IsLocal;
        views.pages[0].Add(notice);

        var panel = new EtebarPelvariPanel(views);
        for (var i = 0; i < views.tabs.Length; i++)
        {
            var index = i;
            views.tabs[i].Click.Add(() => panel.SelectPage(index));
        }
        var stage = new Element("stage")
        {
            Size = Design, Components = [new Arriving()],
            Children =
            [
                Picture(Frame, FrameBox), Picture(Header, HeaderBox), Picture(Crest, BrandBox), Word("اعتبار پلواری", TitleBox, 30, Title, Header),
                CloseBox.Take(new Button("btn_close", Cross) { Click = { panel.Close } }),
                FootBox.Take(new Button("btn_ok", Go) { Click = { panel.Close }, Children = [Caption("فهمیدم", 27, Color.White, Go)] }),
                .. views.tabs, .. views.pages,
            ],
        };
        return new Element("EtebarPelvari")
        {
            Anchor = Anchor.Stretch, Back = panel.Close, Children = [new Cover("shade", Shade) { Components = [new Dusk()] }, stage],
            Components = [panel, new EtebarPelvariFit(stage)],
        };
    }

    private static void Furnish(EtebarPelvariPanel.ViewReferences views)
    {
        Element[][] contents =
        [
            [
                Picture(Crest, (185, 262, 230, 230)), Word("اعتبار فعلی شما", (100, 510, 400, 42), 26, Brown), views.currentPercent, views.status,
                Picture(Pale, (63, 738, 474, 97)), views.currentPoints, views.targetPoints,
                Picture(Groove, (88, 798, 424, 15)), views.progressFill,
            ],
            [
                Word("اگر برندهٔ جایزهٔ نقدی شوید،", (65, 280, 470, 40), 25, Brown),
                Word("به اندازهٔ درصد اعتبار، جایزهٔ بیشتری میگیرید", (65, 330, 470, 40), 22, Pink), views.benefitPercent,
                Word("راههای افزایش اعتبار", (65, 520, 470, 42), 25, Brown),
                .. Way("active_calendar", "روزهای فعال", 576), .. Way("game_progress", "مراحل و کاپهای تازه", 670),
                .. Way("club_crown", "چالشها و جامهای روزانه", 764),
            ],
            [
                Picture("cash_prize", (62, 275, 218, 174)), Word("یک مثال با اعتبار", (285, 288, 245, 40), 22, Brown), views.examplePercent,
                Picture(Pale, (63, 500, 474, 64)), Word("جایزهٔ اصلی", (330, 508, 190, 45), 21, Brown), views.basePrize,
                Picture(Pale, (63, 576, 474, 64)), Word("جایزهٔ اضافه", (330, 584, 190, 45), 21, Green), views.extraPrize,
                Picture(Pale, (63, 672, 474, 150)), Word("مجموع جایزه در این مثال", (100, 686, 400, 36), 23, Brown), views.totalPrize,
                Word("تومان", (200, 782, 200, 26), 16, Brown),
            ],
        ];
        foreach (var (page, parts) in views.pages.Zip(contents))
        {
            page.With(parts);
        }
    }

    private static Element[] Way(string icon, string label, float y) =>
        [Picture(Pale, (63, y, 474, 86)), Picture(icon, (452, y + 6, 72, 72)), Word(label, (90, y + 20, 350, 42), 22, Brown)];

    private static Image Picture(string picture, Box box) => box.Take(new Image(picture, picture));

    private static Label Value(string name, Box box, float size, Color color, string ground = Pale) =>
        box.Take(ShapedLabel(name, size, color, ground));

    private static Label Caption(string label, float size, Color color, string ground = Pale) =>
        OnButton(Word(label, default, size, color, ground));

    private static Label Word(string label, Box box, float size, Color color, string ground = Pale)
    {
        var word = Value("word", box, size, color, ground);
        word.Text = PersianLabels.Get(label);
        return word;
    }
}
