using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>
/// A list that the server fills, with its four looks: waiting, empty, failed, and rows. It fills its parent, a light field.
/// An answer that is older than the last question never reaches it.
/// </summary>
public sealed class ServerDataList : Element
{
    public enum ListState { Waiting, Empty, Failed, Rows }

    /// <summary>A quick answer must not make the stars of the waiting flash up.</summary>
    private const float SpinnerDelaySeconds = 0.2f, FadeSeconds = 0.18f;

    /// <summary>Rows that come so soon are there from the first: nobody has seen the list without them.</summary>
    private const float MaxSecondsWithoutFade = 0.05f;

    private readonly Element waitingView, emptyNotice, failedNotice;
    private readonly Label emptyLabel;

    /// <summary>The rim of the light field once more: rows pass below its shade.</summary>
    private readonly CustomDrawing border = new("rim", DrawBorder) { Anchor = Anchor.Stretch };
    private Action? retryAction;
    private double waitingStartTime;

    /// <param name="emptyText">The friendly line of an empty list.</param>
    /// <param name="spriteName">Stands above that line.</param>
    public ServerDataList(string name, string emptyText, string spriteName = "search") : base(name)
    {
        Anchor = Anchor.Stretch;
        Margin = new(14, 6, 14, 6);
        Rows = new VirtualListView("list");
        var spinner = new LoadingSpinner();
        waitingView = new Element("waiting") { Anchor = Anchor.Stretch, Children = [spinner] };
        // Only what is seen: the whole field would cost each picture as much as another window.
        waitingView.Add(new VisibilityEvents { Opened = () => FadeIn(spinner, SpinnerDelaySeconds) });
        emptyNotice = CreateNotice("empty", spriteName, emptyLabel = CreateMessageLabel(emptyText));
        failedNotice = CreateNotice("failed", "no_network", CreateMessageLabel(ServerMessages.ServerNotReachedText + "."));
        failedNotice.Add(new Button("btn_retry", Skin.BlueButton, "دوباره") { Offset = (0, 130), Size = (240, 80), OnClicked = { () => retryAction?.Invoke() } });
        this.WithChildren(Rows, border, waitingView, emptyNotice, failedNotice);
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
    /// <param name="createRows">Reads the whole answer; a <see cref="FormatException"/> fails the list.</param>
    public void LoadRows(group_mgr server, ServerRequest request, Func<ServerRecord[], IEnumerable<ListRow>> createRows)
    {
        if (request.IsOncePerScene && server.IsListLoaded(request.Endpoint) && State is ListState.Rows or ListState.Empty) return;
        void Again() => LoadRows(server, request, createRows);
        server.InvalidateLists(request.Endpoint);
        if (State != ListState.Rows) ShowWaiting();
        server.SendRequest(request with
        {
            ReplacementKey = this,
            RecordsReceived = records => Show([.. createRows(records)]),
            Failed = () =>
            {
                ShowFailed(Again);
                request.Failed?.Invoke();
            },
        });
    }

    /// <summary>A row for each record. One that can't be read is left out, and named in the log.</summary>
    public void LoadRows(group_mgr server, ServerRequest request, Func<ServerRecord, ListRow> createRow) =>
        LoadRows(server, request, records => records.ParseValidRecords(createRow));

    // ---- for lists that are not simply one answer

    public void Show(IReadOnlyCollection<ListRow> rows)
    {
        // The window may have been closed while the answer was on its way.
        if (IsDestroyed) return;
        Rows.ReplaceRows(rows);
        if (State == ListState.Waiting && World.Current.Clock.RealTime > waitingStartTime + MaxSecondsWithoutFade) FadeIn(Rows);
        SetState(rows.Count > 0 ? ListState.Rows : ListState.Empty);
    }

    public void ShowWaiting()
    {
        Rows.ReplaceRows([]);
        SetState(ListState.Waiting);
    }

    public void ShowFailed(Action retry)
    {
        retryAction = retry;
        Rows.ReplaceRows([]);
        SetState(ListState.Failed);
    }

    private static void FadeIn(Element element, float delaySeconds = 0)
    {
        element.Alpha = 0;
        element.FadeTo(1, FadeSeconds).WithDelay(delaySeconds);
    }

    private void SetState(ListState state)
    {
        if (state == ListState.Waiting) waitingStartTime = World.Current.Clock.RealTime;
        State = state;
        waitingView.Active = state == ListState.Waiting;
        emptyNotice.Active = state == ListState.Empty;
        failedNotice.Active = state == ListState.Failed;
        border.Active = state == ListState.Rows;
        border.Margin = new(-Margin.Left, -Margin.Top, -Margin.Right, -Margin.Bottom);
    }

    /// <summary>Only the upper and the lower end: the clear middle would cost as much as a visible one.</summary>
    private static void DrawBorder(Painter painter, Point size)
    {
        const float EndHeight = 36;
        var borderSprite = World.Current.Assets.GetSprite(Skin.Frame.SpriteName);
        foreach (var top in (ReadOnlySpan<float>)[0, size.Y - EndHeight])
        {
            using (painter.Save())
            {
                painter.Clip(SkiaSharp.SKRect.Create(0, top, size.X, EndHeight));
                painter.DrawNineSliceSprite(borderSprite, SkiaSharp.SKRect.Create(size.X, size.Y), Color.White);
            }
        }
    }

    private static Element CreateNotice(string name, string spriteName, Label messageLabel) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children = [new Image("picture", spriteName) { Offset = (0, -90), Size = (140, 140), KeepsAspectRatio = true }, messageLabel],
    };

    private static Label CreateMessageLabel(string text) => new("txt", text, TextStyles.BodyText) { Offset = (0, 36), Size = (500, 96), WrapsLines = true, MinFontSize = 22 };
}
