using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>
/// A list that the server fills, with its four looks: waiting, empty, failed, and rows. It fills its parent, a light field.
/// An answer that is older than the last question never reaches it.
/// </summary>
public sealed class ServerList : Element
{
    public enum Looks { Waiting, Empty, Failed, Rows }

    /// <summary>A quick answer must not make the stars of the waiting flash up.</summary>
    private const float Unseen = 0.2f, Fading = 0.18f;

    /// <summary>Rows that come so soon are there from the first: nobody has seen the list without them.</summary>
    private const float AtOnce = 0.05f;

    private readonly Element waiting, empty, failed;
    private readonly Label emptyLine;

    /// <summary>The rim of the light field once more: rows pass below its shade.</summary>
    private readonly Drawing rim = new("rim", DrawRim) { Anchor = Anchor.Stretch };
    private Action? again;
    private double waitingSince;

    /// <param name="nothing">The friendly line of an empty list.</param>
    /// <param name="picture">Stands above that line.</param>
    public ServerList(string name, string nothing, string picture = "search") : base(name)
    {
        Anchor = Anchor.Stretch;
        Margin = new(14, 6, 14, 6);
        Rows = new RowsView("list");
        var stars = new Spinner();
        waiting = new Element("waiting") { Anchor = Anchor.Stretch, Children = [stars] };
        // Only what is seen: the whole field would cost each picture as much as another window.
        waiting.Add(new Watch { Opened = () => FadeIn(stars, Unseen) });
        empty = Notice("empty", picture, emptyLine = Line(nothing));
        failed = Notice("failed", "no_network", Line(ServerWords.NotReached + "."));
        failed.Add(new Button("btn_retry", Skin.Blue, "دوباره") { Offset = (0, 130), Size = (240, 80), Click = { () => again?.Invoke() } });
        this.With(Rows, rim, waiting, empty, failed);
        Wear(Looks.Waiting);
    }

    public RowsView Rows { get; }
    public Looks Look { get; private set; }

    /// <summary>The line of the empty list.</summary>
    public string Nothing
    {
        set => emptyLine.Text = value;
    }

    /// <summary>
    /// Asks for the rows. Rows that show stay until the new ones are there. After a failure the list offers to try again, and stands
    /// behind the window that tells of it. A question that is asked only once leaves everything as it is when it has been answered.
    /// </summary>
    /// <param name="rows">Reads the whole answer; a <see cref="FormatException"/> fails the list.</param>
    public void Fill(group_mgr server, Question question, Func<Record[], IEnumerable<ListRow>> rows)
    {
        if (question.Once && server.IsRead(question.Endpoint) && Look is Looks.Rows or Looks.Empty) return;
        void Again() => Fill(server, question, rows);
        server.Forget(question.Endpoint);
        if (Look != Looks.Rows) ShowWaiting();
        server.Ask(question with
        {
            For = this,
            Listed = records => Show([.. rows(records)]),
            Failed = () =>
            {
                ShowFailed(Again);
                question.Failed?.Invoke();
            },
        });
    }

    /// <summary>A row for each record. One that can't be read is left out, and named in the log.</summary>
    public void Fill(group_mgr server, Question question, Func<Record, ListRow> row) =>
        Fill(server, question, records => records.Readable(row));

    // ---- for lists that are not simply one answer

    public void Show(IReadOnlyCollection<ListRow> rows)
    {
        // The window may have been closed while the answer was on its way.
        if (IsDestroyed) return;
        Rows.Set(rows);
        if (Look == Looks.Waiting && World.Current.Clock.RealTime > waitingSince + AtOnce) FadeIn(Rows);
        Wear(rows.Count > 0 ? Looks.Rows : Looks.Empty);
    }

    public void ShowWaiting()
    {
        Rows.Set([]);
        Wear(Looks.Waiting);
    }

    public void ShowFailed(Action tryAgain)
    {
        again = tryAgain;
        Rows.Set([]);
        Wear(Looks.Failed);
    }

    private static void FadeIn(Element part, float after = 0)
    {
        part.Alpha = 0;
        part.FadeTo(1, Fading).After(after);
    }

    private void Wear(Looks look)
    {
        if (look == Looks.Waiting) waitingSince = World.Current.Clock.RealTime;
        Look = look;
        waiting.Active = look == Looks.Waiting;
        empty.Active = look == Looks.Empty;
        failed.Active = look == Looks.Failed;
        rim.Active = look == Looks.Rows;
        rim.Margin = new(-Margin.Left, -Margin.Top, -Margin.Right, -Margin.Bottom);
    }

    /// <summary>Only the upper and the lower end: the clear middle would cost as much as a visible one.</summary>
    private static void DrawRim(Painter painter, Point size)
    {
        const float End = 36;
        var frame = World.Current.Assets.Sprite(Skin.Frame.Picture);
        foreach (var top in (ReadOnlySpan<float>)[0, size.Y - End])
        {
            using (painter.Save())
            {
                painter.Clip(SkiaSharp.SKRect.Create(0, top, size.X, End));
                painter.Sliced(frame, SkiaSharp.SKRect.Create(size.X, size.Y), Color.White);
            }
        }
    }

    private static Element Notice(string name, string picture, Label line) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children = [new Image("picture", picture) { Offset = (0, -90), Size = (140, 140), KeepAspect = true }, line],
    };

    private static Label Line(string text) => new("txt", text, Type.Body) { Offset = (0, 36), Size = (500, 96), Wraps = true, SmallestSize = 22 };
}
