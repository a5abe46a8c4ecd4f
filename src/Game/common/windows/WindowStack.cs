namespace Tarnvik.Common;

/// <summary>
/// The windows of a scene. The last one opened is in front, and Escape closes it. Windows that the player didn't ask for wait in a queue
/// and open one at a time, when nothing else is going on.
/// </summary>
public sealed class WindowStack : Canvas
{
    /// <summary>How long the scene must be free before a queued window opens.</summary>
    private const float MinIdleSecondsBeforeOpening = 0.4f;

    /// <summary>Windows that open in the next scene if they didn't get their turn in this one.</summary>
    private static readonly PerWorldValue<Queue<Func<Element?>>> nextSceneWindows = new(static () => []);

    /// <summary>After this many queued windows in one scene, only windows that can't wait still open.</summary>
    private const int MaxAutoOpenedWindows = 2;

    private readonly List<QueuedWindow> queuedWindows = [];
    private Element? shownOverdueWindow;
    private int autoOpenedWindowCount;

    public WindowStack(string name) : base(name, Layers.Windows) => Add(new WindowQueueUpdater(this));

    /// <summary>Set by the scene. False while something is going on that queued windows must wait for.</summary>
    public Func<bool> CanOpenQueuedWindows { get; set; } = static () => true;

    /// <summary>Set by the scene. True while windows left over from earlier visits may open, which is before the news of this visit.</summary>
    public Func<bool> CanOpenOverdueWindows { get; set; } = static () => false;

    public bool HasNoOpenWindow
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

    public bool HasQueuedWindows => queuedWindows.Count > 0 || HasWindowOfLastScene;

    /// <summary>True while a window left over from an earlier visit is open or waiting to open.</summary>
    public bool HasOpenOrQueuedOverdueWindow => HasOverdueWindow || shownOverdueWindow.Exists() && shownOverdueWindow.Active;

    /// <summary>True once so many queued windows have opened that the remaining ones should wait, if they can.</summary>
    public bool HasReachedMaxAutoOpenedWindows => autoOpenedWindowCount >= MaxAutoOpenedWindows;

    /// <summary>Whether this scene opens windows that an earlier scene had no time for.</summary>
    public bool OpensWindowsOfLastScene { get; init; }

    private bool HasOverdueWindow => HasWindowOfLastScene || !HasReachedMaxAutoOpenedWindows && queuedWindows.Exists(static queuedWindow => queuedWindow.IsOverdue);

    /// <summary>False once the limit is reached. The remaining windows then wait for the next scene.</summary>
    private bool HasWindowOfLastScene => OpensWindowsOfLastScene && !HasReachedMaxAutoOpenedWindows && nextSceneWindows.Value.Count > 0;

    public bool IsOpen(string name) => Children.Any(window => window.Active && window.Name == name);

    /// <summary>Opens a window that is destroyed as soon as it is closed or deactivated.</summary>
    public T Open<T>(T window) where T : Element
    {
        AddClosedWindow(window, isReusable: false).Active = true;
        return window;
    }

    /// <summary>Opens a window unless one with the same name is open already.</summary>
    public void OpenIfNotOpen(Element window)
    {
        if (!IsOpen(window.Name)) Open(window);
    }

    /// <summary>Adds a window that can be opened again and again by activating it.</summary>
    public T AddReusableWindow<T>(T window) where T : Element => AddClosedWindow(window, isReusable: true);

    /// <summary>Opens a window as soon as the scene is free.</summary>
    /// <param name="createWindow">Called when the window's turn comes. Returns null if the window is no longer needed.</param>
    /// <param name="hasIcon">True if an icon opens the window, too. It is then dropped after too many other queued windows.</param>
    public void EnqueueWindow(Func<Element?> createWindow, bool hasIcon = false) => queuedWindows.Add(new(createWindow, hasIcon, IsOverdue: false));

    /// <summary>
    /// Queues a window that may be left over from an earlier visit to the scene. It opens before the news of this visit, so that players who
    /// always leave early see it, too. Queue it again at each visit until it has been shown, because it may not get its turn this time either.
    /// </summary>
    public void EnqueueOverdueWindow(Func<Element?> createWindow) => queuedWindows.Add(new(createWindow, CanBeDropped: true, IsOverdue: true));

    /// <summary>
    /// Queues a window that opens in the next scene if the player leaves this one too early. It must not use any objects of this scene.
    /// The queue is lost when the game is closed. To keep a message longer, store it and call <see cref="EnqueueOverdueWindow"/> at each visit.
    /// </summary>
    public static void EnqueueForNextScene(Func<Element?> createWindow) => nextSceneWindows.Value.Enqueue(createWindow);

    /// <param name="onlyOverdue">True to take only windows that are left over from an earlier visit.</param>
    private QueuedWindow DequeueNextWindow(bool onlyOverdue)
    {
        if (HasWindowOfLastScene) return new(nextSceneWindows.Value.Dequeue(), CanBeDropped: false, IsOverdue: true);
        var index = onlyOverdue ? queuedWindows.FindIndex(static queuedWindow => queuedWindow.IsOverdue) : 0;
        var queuedWindow = queuedWindows[index];
        queuedWindows.RemoveAt(index);
        return queuedWindow;
    }

    private T AddClosedWindow<T>(T window, bool isReusable) where T : Element
    {
        window.Active = false;
        if (window is Window closable) window.BackKeyAction ??= closable.Close;
        window.Add(new setLayer_start());
        if (!isReusable) window.Add(new DestroyWhenDisabled());
        Add(window);
        return window;
    }

    /// <param name="CanBeDropped">True if the window may be dropped after too many others, because an icon or the next visit offers it again.</param>
    private readonly record struct QueuedWindow(Func<Element?> CreateWindow, bool CanBeDropped, bool IsOverdue);

    /// <summary>Moves a window in front of all others when it opens.</summary>
    private sealed class setLayer_start : Component
    {
        protected override void OnEnabled() => Object.SiblingIndex = int.MaxValue;
    }

    private sealed class WindowQueueUpdater(WindowStack stack) : Component, IUpdate
    {
        private float idleSeconds;

        public void Update()
        {
            var opensOverdueWindow = stack.HasOverdueWindow && stack.CanOpenOverdueWindows();
            var canOpenWindow = stack.HasQueuedWindows && stack.HasNoOpenWindow && (opensOverdueWindow || stack.CanOpenQueuedWindows());
            idleSeconds = canOpenWindow ? idleSeconds + World.Current.Clock.RealDeltaTime : 0;
            if (idleSeconds < MinIdleSecondsBeforeOpening) return;
            var queuedWindow = stack.DequeueNextWindow(opensOverdueWindow);
            if (queuedWindow.CanBeDropped && stack.HasReachedMaxAutoOpenedWindows || queuedWindow.CreateWindow() is not { } window) return;
            stack.autoOpenedWindowCount++;
            stack.Open(window);
            if (opensOverdueWindow) stack.shownOverdueWindow = window;
        }
    }
}
