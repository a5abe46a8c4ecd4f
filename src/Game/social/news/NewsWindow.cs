namespace Tarnvik.Social;

/// <summary>The news window, which looks like a television. A presenter announces each kind of news, and the items appear row by row.</summary>
internal sealed class NewsWindow : Window
{
    private readonly Image stage = new("stage", "stage_news") { Anchor = Anchor.Top, Offset = (0, 42), Size = (624, 240) };
    private readonly Image newsRowArea = new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Top, Offset = (0, 286), Size = (624, 784) };
    private readonly Image presenterImage = new("guide", "guide") { Offset = (212, 14), Size = (214, 214), Scale = new Vector2(-1, 1) };

    public NewsWindow(string name, string title, NewsFeed feed, int windowAnimationId) : base(name, Skin.WindowPanel)
    {
        Size = (688, 1098);
        Offset = (0, 62);
        stage.Add(presenterImage);
        newsRowArea.ClipsContent = true;
        Add(new Image("aerial", "news_aerial") { Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (236, 8), Size = (150, 72) });
        Add(stage);
        Add(newsRowArea);
        Add(WindowBuilder.CreateTitlePlaque(title, 320));
        Add(WindowParts.CreateCloseButton(Close));
        Add(new motion_tv_event(windowAnimationId));
        Add(new tv_mainAnim(this, feed));
    }

    /// <summary>
    /// Removes the previous title and news rows, and then shows the title of the given kind of news. Returns the label for the age of the news.
    /// </summary>
    private Label ShowNewsKindTitle(NewsKind kind)
    {
        foreach (var old in stage.Children.Where(part => part != presenterImage).Concat(newsRowArea.Children).ToArray()) old.Destroy();
        var ageLabel = new Label("txt_UpdateTime", "", TextStyles.Heading with { FontSize = 23, OutlineWidth = 0 }) { Offset = (0, -1) };
        var panel = new Element(kind.PanelName)
        {
            Offset = (-98, 0), Size = (380, 200), Scale = new Vector2(0.2f),
            Children =
            [
                new Label("title", kind.Title, TextStyles.TitleOnPink) { Offset = (0, -30), Size = (370, 70), MinFontSize = 30 },
                new Image("age", "banner_strip") { Active = false, Offset = (0, 42), Size = (292, 48), Children = [ageLabel] },
            ],
        };
        stage.Add(panel);
        panel.ScaleTo(1, 0.35f).WithEase(Easings.OutBack);
        presenterImage.Animate(0.18f, progress => presenterImage.Position = new Vector2(0, 12 * progress))
            .WithEase(Easings.OutQuad).Repeat(4, reversesEverySecondRun: true);
        Audio.Play("notification");
        return ageLabel;
    }

    /// <summary>Lets a new row slide in from the right, because Persian is read from right to left.</summary>
    private void AnimateRowIn(Element row, int rowIndex)
    {
        row.WithAnchor(Anchor.Top, (0, 18 + 106 * rowIndex));
        row.Size = (596, NewsRows.RowHeight);
        row.Position = new Vector2(620, 0);
        newsRowArea.Add(row);
        row.MoveTo(Vector2.Zero, 0.3f).WithEase(Easings.OutCubic);
        Audio.Play("card_flip", pitch: 1 + 0.04f * rowIndex);
    }

    /// <summary>Shows one kind of news after the other, and then closes the window.</summary>
    private sealed class tv_mainAnim(NewsWindow window, NewsFeed feed) : Component
    {
        private const float delay_showTitr = 1.5f, delay_event = 0.4f, KindShownSeconds = 2.5f, LastKindShownSeconds = 3;

        protected override void OnEnabled() => RunCoroutine(showAkhbar());

        private IEnumerator showAkhbar()
        {
            foreach (var kind in feed.NewsKinds)
            {
                if (feed.GetNewsItems(kind).Count == 0) continue;
                var ageLabel = window.ShowNewsKindTitle(kind);
                ShowNewsAge(ageLabel, kind);
                yield return Wait.Seconds(delay_showTitr);
                // The news may be updated during the animation, so read the current items for each row.
                for (var i = 0; i < feed.GetNewsItems(kind).Count; i++)
                {
                    ShowNewsAge(ageLabel, kind);
                    window.AnimateRowIn(NewsRows.CreateRow(feed.GetNewsItems(kind)[i], $"news_{i + 1}", feed.OnPlayerRowTouched), i);
                    yield return Wait.Seconds(delay_event);
                }
                yield return Wait.Seconds(kind == feed.NewsKinds[^1] ? LastKindShownSeconds : KindShownSeconds);
            }
            window.Close();
        }

        private void ShowNewsAge(Label ageLabel, NewsKind kind)
        {
            if (feed.GetNewsItems(kind)[0].Time is not { } time || NewsFeed.show_time_Tab_TV(DeviceClock.Now - time) is not { } ageText) return;
            ageLabel.Text = ageText;
            ageLabel.Parent!.Active = true;
        }
    }
}
