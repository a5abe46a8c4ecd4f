namespace Tarnvik.Common;

/// <summary>
/// The windows of a scene. The one that was opened last stands in front, and Escape closes it. A window that nobody
/// asked for waits until the scene is free, and such windows come one at a time.
/// </summary>
public sealed class WindowStack : Canvas
{
    /// <summary>So long the scene has to be free before a window comes by itself.</summary>
    private const float MinFreeSeconds = 0.4f;

    /// <summary>What must be told, if not on this page, then on the next.</summary>
    private static readonly WorldLocal<Queue<Func<Element?>>> crossSceneQueue = new(static () => []);

    /// <summary>After so many that came by themselves, whatever can wait behind an icon does.</summary>
    private const int AutoOpenLimit = 2;

    private readonly List<QueuedWindow> queue = [];
    private Element? shownOverdue;
    private int autoOpenedCount;

    public WindowStack(string name) : base(name, Layers.Windows) => Add(new QueueUpdater(this));

    /// <summary>Nothing else goes on that a window must wait for.</summary>
    public Func<bool> CanOpenQueued { get; set; } = static () => true;

    /// <summary>The scene has not begun with its news: first comes what an earlier visit has left untold.</summary>
    public Func<bool> CanOpenOverdue { get; set; } = static () => false;

    public bool IsEmpty
    {
        get
        {
            for (var i = 0; i < Children.Count; i++)
            {
                if (Children[i].Active) return false;
            }
            return true;
        }
    }

    /// <summary>A window waits for its turn.</summary>
    public bool HasQueued => queue.Count > 0 || HasCrossSceneWindow;

    /// <summary>Something that an earlier visit has left untold is being read, or has its turn now.</summary>
    public bool IsShowingOverdue => HasOverdue || shownOverdue.Exists() && shownOverdue.Active;

    /// <summary>So many windows have come by themselves that whatever can wait should.</summary>
    public bool HasReachedAutoOpenLimit => autoOpenedCount >= AutoOpenLimit;

    /// <summary>It also opens the windows that an earlier scene still owed to the player.</summary>
    public bool OpensCrossSceneQueue { get; init; }

    private bool HasOverdue => HasCrossSceneWindow || !HasReachedAutoOpenLimit && queue.Exists(static news => news.IsOverdue);

    /// <summary>When that is more than can be told in a row, the rest waits for the next scene.</summary>
    private bool HasCrossSceneWindow => OpensCrossSceneQueue && !HasReachedAutoOpenLimit && crossSceneQueue.Value.Count > 0;

    public bool IsOpen(string name) => Children.Any(window => window.Active && window.Name == name);

    /// <summary>Opens a window that is gone, with all that runs on it, once it has been closed or switched off.</summary>
    public T Open<T>(T window) where T : Element
    {
        AddClosed(window, stays: false).Active = true;
        return window;
    }

    /// <summary>The same for a word that several may want to say at once.</summary>
    public void OpenOnce(Element window)
    {
        if (!IsOpen(window.Name)) Open(window);
    }

    /// <summary>Keeps a window that is opened again and again, by being switched on.</summary>
    public T AddReusable<T>(T window) where T : Element => AddClosed(window, stays: true);

    /// <summary>Opens a window when the scene is free.</summary>
    /// <param name="build">Called only then; null when there is nothing to say any more.</param>
    /// <param name="hasIcon">An icon tells of it, too, and opens it: when others have come before, it is not called at all.</param>
    public void Enqueue(Func<Element?> build, bool hasIcon = false) => queue.Add(new(build, hasIcon, IsOverdue: false));

    /// <summary>
    /// The same for what an earlier visit may have left untold: it comes before the news of this one, and so reaches who never
    /// waits for the stars. It is announced at each visit until it was told, for there may be no time now either.
    /// </summary>
    public void EnqueueOverdue(Func<Element?> build) => queue.Add(new(build, CanWait: true, IsOverdue: true));

    /// <summary>
    /// The same for a word that comes but once: if the page is left before its turn, the next page opens it. So it must need
    /// nothing of this one. It ends with the game: what must outlast that is kept in the store, and announced as overdue at each visit.
    /// </summary>
    public static void EnqueueAcrossScenes(Func<Element?> build) => crossSceneQueue.Value.Enqueue(build);

    /// <param name="overdue">Only such.</param>
    private QueuedWindow DequeueNext(bool overdue)
    {
        if (HasCrossSceneWindow) return new(crossSceneQueue.Value.Dequeue(), CanWait: false, IsOverdue: true);
        var next = overdue ? queue.FindIndex(static news => news.IsOverdue) : 0;
        var news = queue[next];
        queue.RemoveAt(next);
        return news;
    }

    private T AddClosed<T>(T window, bool stays) where T : Element
    {
        window.Active = false;
        if (window is Window closable) window.Back ??= closable.Close;
        window.Add(new setLayer_start());
        if (!stays) window.Add(new DestroyWhenDisabled());
        Add(window);
        return window;
    }

    /// <param name="CanWait">When others have come before, it is told another time, or by its icon.</param>
    private readonly record struct QueuedWindow(Func<Element?> Build, bool CanWait, bool IsOverdue);

    /// <summary>Raises a window above all that were opened before it.</summary>
    private sealed class setLayer_start : Component
    {
        protected override void OnEnabled() => Object.SiblingIndex = int.MaxValue;
    }

    private sealed class QueueUpdater(WindowStack stack) : Component, IUpdate
    {
        private float freeSeconds;

        public void Update()
        {
            var catchesUp = stack.HasOverdue && stack.CanOpenOverdue();
            var isFree = stack.HasQueued && stack.IsEmpty && (catchesUp || stack.CanOpenQueued());
            freeSeconds = isFree ? freeSeconds + World.Current.Clock.RealDeltaTime : 0;
            if (freeSeconds < MinFreeSeconds) return;
            var news = stack.DequeueNext(catchesUp);
            if (news.CanWait && stack.HasReachedAutoOpenLimit || news.Build() is not { } window) return;
            stack.autoOpenedCount++;
            stack.Open(window);
            if (catchesUp) stack.shownOverdue = window;
        }
    }
}
