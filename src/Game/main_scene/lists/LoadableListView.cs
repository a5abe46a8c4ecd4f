using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Shows a list from the server, or a message if the list is loading, empty or unavailable. Designed for panels with a light background.</summary>
public sealed class LoadableListView : Element
{
    public enum ListState { Waiting, Empty, Failed, Rows }

    /// <summary>The loading animation appears only after this delay, so that it doesn't flash up if the server responds quickly.</summary>
    private const float SpinnerDelaySeconds = 0.2f, FadeSeconds = 0.18f;

    /// <summary>If new rows arrive within this time, they replace the old ones without a fade, so that the list doesn't flash.</summary>
    private const float MaxLoadingSecondsWithoutFade = 0.05f;

    private readonly Element waitingView, emptyNotice, failureNotice;
    private readonly Label emptyListLabel;

    /// <summary>Draws the panel's border a second time, in front of the rows, so that the rows scroll behind its shadow.</summary>
    private readonly CustomDrawing border = new("rim", DrawBorder) { Anchor = Anchor.Stretch };
    private Action? retryAction;
    private double loadingStartTime;

    /// <param name="emptyText">The text that is shown if the list is empty.</param>
    /// <param name="spriteName">The image that is shown above <paramref name="emptyText"/>.</param>
    public LoadableListView(string name, string emptyText, string spriteName = "search") : base(name)
    {
        Anchor = Anchor.Stretch;
        Margin = new(14, 6, 14, 6);
        Rows = new VirtualListView("list");
        var spinner = new LoadingSpinner();
        waitingView = new Element("waiting") { Anchor = Anchor.Stretch, Children = [spinner] };
        // Only fade in the small loading animation. Fading the whole area of the list would make each frame slow to draw.
        waitingView.Add(new VisibilityEvents { Opened = () => FadeIn(spinner, SpinnerDelaySeconds) });
        emptyNotice = CreateNotice("empty", spriteName, emptyListLabel = CreateMessageLabel(emptyText));
        failureNotice = CreateNotice("failed", "no_network", CreateMessageLabel(ServerConnectionNotices.ServerNotReachedText + "."));
        failureNotice.Add(new Button(
            "btn_retry", Skin.BlueButton, "دوباره")
        { Offset = (0, 130), Size = (240, 80), OnClicked = { () => retryAction?.Invoke() } });
        this.WithChildren(Rows, border, waitingView, emptyNotice, failureNotice);
        SetState(ListState.Waiting);
    }

    public VirtualListView Rows { get; }
    public ListState State { get; private set; }

    public string EmptyListText
    {
        set => emptyListLabel.Text = value;
    }

    /// <summary>Requests the list from the server. Visible rows stay until new ones arrive or the request fails.</summary>
    /// <param name="createRows">Creates the rows from the response. A <see cref="FormatException"/> counts as a failed request.</param>
    public void LoadRows(group_mgr server, ServerRequest request, Func<ServerResponseRecord[], IEnumerable<ListRow>> createRows)
    {
        if (request.IsSentOncePerScene && server.IsListLoaded(request.Endpoint) && State is ListState.Rows or ListState.Empty) return;
        void Again() => LoadRows(server, request, createRows);
        server.InvalidateLists(request.Endpoint);
        if (State != ListState.Rows) ShowLoading();
        server.SendRequest(request with
        {
            // Use this list as the key, so that a newer request for the same list cancels this request.
            CancellationKey = this,
            RecordsReceived = records => Show([.. createRows(records)]),
            Failed = () =>
            {
                ShowFailure(Again);
                request.Failed?.Invoke();
            },
        });
    }

    /// <summary>Requests the list from the server and creates one row for each record. A record that can't be read is skipped and logged.</summary>
    public void LoadRows(group_mgr server, ServerRequest request, Func<ServerResponseRecord, ListRow> createRow) =>
        LoadRows(server, request, records => records.ParseValidRecords(createRow));

    // ---- for callers that send the requests themselves

    public void Show(IReadOnlyCollection<ListRow> rows)
    {
        // The window with this list may have been closed before the response arrived.
        if (IsDestroyed) return;
        // Remove the old rows first, so that the new ones start at the top.
        if (State == ListState.Waiting) Rows.ReplaceRows([]);
        Rows.ReplaceRows(rows);
        if (State == ListState.Waiting && World.Current.Clock.RealTime > loadingStartTime + MaxLoadingSecondsWithoutFade) FadeIn(Rows);
        SetState(rows.Count > 0 ? ListState.Rows : ListState.Empty);
    }

    public void ShowLoading()
    {
        SetState(ListState.Waiting);
        World.Current.Tweens.CallAfter(MaxLoadingSecondsWithoutFade, RemoveOldRows, this).UseRealTime();
    }

    public void ShowFailure(Action retry)
    {
        retryAction = retry;
        Rows.ReplaceRows([]);
        SetState(ListState.Failed);
    }

    private void RemoveOldRows()
    {
        if (State != ListState.Waiting) return;
        Rows.ReplaceRows([]);
        border.Active = false;
    }

    private static void FadeIn(Element element, float delaySeconds = 0)
    {
        element.Alpha = 0;
        element.FadeTo(1, FadeSeconds).WithDelay(delaySeconds);
    }

    private void SetState(ListState state)
    {
        if (state == ListState.Waiting) loadingStartTime = World.Current.Clock.RealTime;
        State = state;
        waitingView.Active = state == ListState.Waiting;
        emptyNotice.Active = state == ListState.Empty;
        failureNotice.Active = state == ListState.Failed;
        border.Active = Rows.Count > 0;
        border.Margin = new(-Margin.Left, -Margin.Top, -Margin.Right, -Margin.Bottom);
    }

    /// <summary>Draws only the top and bottom of the border, because drawing its transparent middle would waste time.</summary>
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

    private static Label CreateMessageLabel(string text) =>
        new("txt", text, TextStyles.BodyText) { Offset = (0, 36), Size = (500, 96), WrapsLines = true, MinFontSize = 22 };
}
