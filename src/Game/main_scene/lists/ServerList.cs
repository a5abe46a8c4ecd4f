using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>
/// A list that the server fills, with its four looks: waiting, empty, failed, and rows. It fills its parent, a light field.
/// An answer that is older than the last question never reaches it.
/// </summary>
public sealed class ServerList : Element
{
    public enum ListState { Waiting, Empty, Failed, Rows }

    /// <summary>A quick answer must not make the stars of the waiting flash up.</summary>
    private const float SpinnerDelaySeconds = 0.2f, FadeSeconds = 0.18f;

    /// <summary>Rows that come so soon are there from the first: nobody has seen the list without them.</summary>
    private const float NoFadeSeconds = 0.05f;

    private readonly Element waitingView, emptyNotice, failedNotice;
    private readonly Label emptyLabel;

    /// <summary>The rim of the light field once more: rows pass below its shade.</summary>
    private readonly CustomDrawing border = new("rim", DrawBorder) { Anchor = Anchor.Stretch };
    private Action? retryAction;
    private double waitingSince;

    /// <param name="nothing">The friendly line of an empty list.</param>
    /// <param name="picture">Stands above that line.</param>
    public ServerList(string name, string nothing, string picture = "search") : base(name)
    {
        Anchor = Anchor.Stretch;
        Margin = new(14, 6, 14, 6);
        Rows = new VirtualListView("list");
        var stars = new Spinner();
        waitingView = new Element("waiting") { Anchor = Anchor.Stretch, Children = [stars] };
        // Only what is seen: the whole field would cost each picture as much as another window.
        waitingView.Add(new VisibilityEvents { Opened = () => FadeIn(stars, SpinnerDelaySeconds) });
        emptyNotice = Notice("empty", picture, emptyLabel = CreateMessageLabel(nothing));
        failedNotice = Notice("failed", "no_network", CreateMessageLabel(ServerMessages.NotReachedText + "."));
        failedNotice.Add(new Button("btn_retry", Skin.BlueButton, "دوباره") { Offset = (0, 130), Size = (240, 80), Clicked = { () => retryAction?.Invoke() } });
        this.With(Rows, border, waitingView, emptyNotice, failedNotice);
        SetState(ListState.Waiting);
    }

    public VirtualListView Rows { get; }
    public ListState State { get; private set; }

    /// <summary>The line of the empty list.</summary>
    public string EmptyText
    {
        set => emptyLabel.Text = value;
    }

    /// <summary>
    /// Asks for the rows. Rows that show stay until the new ones are there. After a failure the list offers to try again, and stands
    /// behind the window that tells of it. A question that is asked only once leaves everything as it is when it has been answered.
    /// </summary>
    /// <param name="rows">Reads the whole answer; a <see cref="FormatException"/> fails the list.</param>
    public void LoadRows(group_mgr server, ServerRequest question, Func<ServerRecord[], IEnumerable<ListRow>> rows)
    {
        if (question.IsOncePerScene && server.IsListLoaded(question.Endpoint) && State is ListState.Rows or ListState.Empty) return;
        void Again() => LoadRows(server, question, rows);
        server.InvalidateLists(question.Endpoint);
        if (State != ListState.Rows) ShowWaiting();
        server.SendRequest(question with
        {
            ReplacementKey = this,
            RecordsReceived = records => Show([.. rows(records)]),
            Failed = () =>
            {
                ShowFailed(Again);
                question.Failed?.Invoke();
            },
        });
    }

    /// <summary>A row for each record. One that can't be read is left out, and named in the log.</summary>
    public void LoadRows(group_mgr server, ServerRequest question, Func<ServerRecord, ListRow> row) =>
        LoadRows(server, question, records => records.ParseValid(row));

    // ---- for lists that are not simply one answer

    public void Show(IReadOnlyCollection<ListRow> rows)
    {
        // The window may have been closed while the answer was on its way.
        if (IsDestroyed) return;
        Rows.ReplaceRows(rows);
        if (State == ListState.Waiting && World.Current.Clock.RealTime > waitingSince + NoFadeSeconds) FadeIn(Rows);
        SetState(rows.Count > 0 ? ListState.Rows : ListState.Empty);
    }

    public void ShowWaiting()
    {
        Rows.ReplaceRows([]);
        SetState(ListState.Waiting);
    }

    public void ShowFailed(Action tryAgain)
    {
        retryAction = tryAgain;
        Rows.ReplaceRows([]);
        SetState(ListState.Failed);
    }

    private static void FadeIn(Element part, float after = 0)
    {
        part.Alpha = 0;
        part.FadeTo(1, FadeSeconds).WithDelay(after);
    }

    private void SetState(ListState look)
    {
        if (look == ListState.Waiting) waitingSince = World.Current.Clock.RealTime;
        State = look;
        waitingView.Active = look == ListState.Waiting;
        emptyNotice.Active = look == ListState.Empty;
        failedNotice.Active = look == ListState.Failed;
        border.Active = look == ListState.Rows;
        border.Margin = new(-Margin.Left, -Margin.Top, -Margin.Right, -Margin.Bottom);
    }

    /// <summary>Only the upper and the lower end: the clear middle would cost as much as a visible one.</summary>
    private static void DrawBorder(Painter painter, Point size)
    {
        const float End = 36;
        var frame = World.Current.Assets.Sprite(Skin.Frame.SpriteName);
        foreach (var top in (ReadOnlySpan<float>)[0, size.Y - End])
        {
            using (painter.Save())
            {
                painter.Clip(SkiaSharp.SKRect.Create(0, top, size.X, End));
                painter.SlicedSprite(frame, SkiaSharp.SKRect.Create(size.X, size.Y), Color.White);
            }
        }
    }

    private static Element Notice(string name, string picture, Label line) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children = [new Image("picture", picture) { Offset = (0, -90), Size = (140, 140), KeepAspect = true }, line],
    };

    private static Label CreateMessageLabel(string text) => new("txt", text, TextStyles.Body) { Offset = (0, 36), Size = (500, 96), Wraps = true, MinFontSize = 22 };
}
