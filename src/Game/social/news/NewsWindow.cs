namespace Tarnvik.Social;

/// <summary>The television: the guide tells one kind of news after the other, row by row, and then it switches itself off.</summary>
internal sealed class NewsWindow : Window
{
    private readonly Image stage = new("stage", "stage_news") { Anchor = Anchor.Top, Offset = (0, 42), Size = (624, 240) };
    private readonly Image rowArea = new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Top, Offset = (0, 286), Size = (624, 784) };
    private readonly Image guide = new("guide", "guide") { Offset = (212, 14), Size = (214, 214), Scale = new Vector2(-1, 1) };

    public NewsWindow(string name, string title, NewsFeed feed, int motionNumber) : base(name, Skin.WindowPanel)
    {
        Size = (688, 1098);
        Offset = (0, 62);
        stage.Add(guide);
        rowArea.Clips = true;
        Add(new Image("aerial", "news_aerial") { Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (236, 8), Size = (150, 72) });
        Add(stage);
        Add(rowArea);
        Add(Panels.Plaque(title, 320));
        Add(MenuParts.CloseButton(Close));
        Add(new motion_tv_event(motionNumber));
        Add(new tv_mainAnim(this, feed));
    }

    /// <summary>Takes the place of the kind before, with its rows.</summary>
    private Label ShowTitle(NewsKind kind)
    {
        foreach (var old in stage.Children.Where(part => part != guide).Concat(rowArea.Children).ToArray()) old.Destroy();
        var age = new Label("txt_UpdateTime", "", TextStyles.Heading with { Size = 23, Outline = 0 }) { Offset = (0, -1) };
        var panel = new Element(kind.PanelName)
        {
            Offset = (-98, 0), Size = (380, 200), Scale = new Vector2(0.2f),
            Children =
            [
                new Label("title", kind.Title, TextStyles.PinkTitle) { Offset = (0, -30), Size = (370, 70), MinFontSize = 30 },
                new Image("age", "banner_strip") { Active = false, Offset = (0, 42), Size = (292, 48), Children = [age] },
            ],
        };
        stage.Add(panel);
        panel.ScaleTo(1, 0.35f).WithEase(Eases.OutBack);
        guide.Animate(0.18f, share => guide.Position = new Vector2(0, 12 * share))
            .WithEase(Eases.OutQuad).Repeat(4, pingPong: true);
        Audio.Play("notification");
        return age;
    }

    /// <summary>It comes from the right, as it is read.</summary>
    private void ShowRow(Element row, int place)
    {
        row.Anchored(Anchor.Top, (0, 18 + 106 * place));
        row.Size = (596, NewsRows.RowHeight);
        row.Position = new Vector2(620, 0);
        rowArea.Add(row);
        row.MoveTo(Vector2.Zero, 0.3f).WithEase(Eases.OutCubic);
        Audio.Play("card_flip", pitch: 1 + 0.04f * place);
    }

    /// <summary>Plays one cycle. The feed may change meanwhile, so it is asked anew before every row.</summary>
    private sealed class tv_mainAnim(NewsWindow screen, NewsFeed feed) : Component
    {
        private const float delay_showTitr = 1.5f, delay_event = 0.4f, HoldSeconds = 2.5f, LastHoldSeconds = 3;

        protected override void OnEnabled() => RunCoroutine(showAkhbar());

        private IEnumerator showAkhbar()
        {
            foreach (var kind in feed.Kinds)
            {
                if (feed.ItemsOf(kind).Count == 0) continue;
                var age = screen.ShowTitle(kind);
                ShowAge(age, kind);
                yield return Wait.Seconds(delay_showTitr);
                for (var i = 0; i < feed.ItemsOf(kind).Count; i++)
                {
                    ShowAge(age, kind);
                    screen.ShowRow(NewsRows.CreateRow(feed.ItemsOf(kind)[i], $"news_{i + 1}", feed.PlayerTouched), i);
                    yield return Wait.Seconds(delay_event);
                }
                yield return Wait.Seconds(kind == feed.Kinds[^1] ? LastHoldSeconds : HoldSeconds);
            }
            screen.Close();
        }

        private void ShowAge(Label label, NewsKind kind)
        {
            if (feed.ItemsOf(kind)[0].Time is not { } time || NewsFeed.show_time_Tab_TV(DeviceClock.Now - time) is not { } age) return;
            label.Text = age;
            label.Parent!.Active = true;
        }
    }
}
