namespace Tarnvik.Common;

/// <summary>
/// The windows of a scene. The last one opened is in front, and Escape closes it. Windows that the player didn't ask for wait in a queue
/// and open one at a time, when nothing else is going on.
/// </summary>
public sealed class WindowStack : Canvas
{
    /// <summary>How long the scene must be free before a queued window opens.</summary>
    private const float MinFreeSeconds = 0.4f;

    /// <summary>Windows that open in the next scene if they didn't get their turn in this one.</summary>
    private static readonly WorldLocal<Queue<Func<Element?>>> crossSceneQueue = new(static () => []);

    /// <summary>After this many queued windows in one scene, only windows that can't wait still open.</summary>
    private const int AutoOpenLimit = 2;

    private readonly List<QueuedWindow> queue = [];
    private Element? shownOverdue;
    private int autoOpenedCount;

    public WindowStack(string name) : base(name, Layers.Windows) => Add(new QueueUpdater(this));

    /// <summary>Set by the scene. False while something is going on that queued windows must wait for.</summary>
    public Func<bool> CanOpenQueued { get; set; } = static () => true;

    /// <summary>Set by the scene. True while windows left over from earlier visits may open, which is before the news of this visit.</summary>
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

    public bool HasQueued => queue.Count > 0 || HasCrossSceneWindow;

    /// <summary>True while a window left over from an earlier visit is open or waiting to open.</summary>
    public bool IsShowingOverdue => HasOverdue || shownOverdue.Exists() && shownOverdue.Active;

    /// <summary>True once so many queued windows have opened that the remaining ones should wait, if they can.</summary>
    public bool HasReachedAutoOpenLimit => autoOpenedCount >= AutoOpenLimit;

    /// <summary>Whether this scene opens windows that an earlier scene had no time for.</summary>
    public bool OpensCrossSceneQueue { get; init; }

    private bool HasOverdue => HasCrossSceneWindow || !HasReachedAutoOpenLimit && queue.Exists(static news => news.IsOverdue);

    /// <summary>False once the limit is reached. The remaining windows then wait for the next scene.</summary>
    private bool HasCrossSceneWindow => OpensCrossSceneQueue && !HasReachedAutoOpenLimit && crossSceneQueue.Value.Count > 0;

    public bool IsOpen(string name) => Children.Any(window => window.Active && window.Name == name);

    /// <summary>Opens a window that is destroyed as soon as it is closed or deactivated.</summary>
    public T Open<T>(T window) where T : Element
    {
        AddClosed(window, stays: false).Active = true;
        return window;
    }

    /// <summary>Opens a window unless one with the same name is open already.</summary>
    public void OpenOnce(Element window)
    {
        if (!IsOpen(window.Name)) Open(window);
    }

    /// <summary>Adds a window that can be opened again and again by activating it.</summary>
    public T AddReusable<T>(T window) where T : Element => AddClosed(window, stays: true);

    /// <summary>Opens a window as soon as the scene is free.</summary>
    /// <param name="build">Called when the window's turn comes. Returns null if the window is no longer needed.</param>
    /// <param name="hasIcon">True if an icon opens the window, too. It is then dropped after too many other queued windows.</param>
    public void Enqueue(Func<Element?> build, bool hasIcon = false) => queue.Add(new(build, hasIcon, IsOverdue: false));

    /// <summary>
    /// Queues a window that may be left over from an earlier visit to the scene. It opens before the news of this visit, so that players who
    /// always leave early see it, too. Queue it again at each visit until it has been shown, because it may not get its turn this time either.
    /// </summary>
    public void EnqueueOverdue(Func<Element?> build) => queue.Add(new(build, CanWait: true, IsOverdue: true));

    /// <summary>
    /// Queues a window that opens in the next scene if the player leaves this one too early. It must not use any objects of this scene.
    /// The queue is lost when the game is closed. To keep a message longer, store it and call <see cref="EnqueueOverdue"/> at each visit.
    /// </summary>
    public static void EnqueueAcrossScenes(Func<Element?> build) => crossSceneQueue.Value.Enqueue(build);

    /// <param name="overdue">True to take only windows that are left over from an earlier visit.</param>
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

    /// <param name="CanWait">True if the window may be dropped after too many others, because an icon or the next visit offers it again.</param>
    private readonly record struct QueuedWindow(Func<Element?> Build, bool CanWait, bool IsOverdue);

    /// <summary>Moves a window in front of all others when it opens.</summary>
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
