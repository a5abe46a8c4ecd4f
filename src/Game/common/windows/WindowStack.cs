namespace Tarnvik.Common;

/// <summary>The windows of a scene. Queued windows, such as news, open one at a time when the player isn't busy.</summary>
public sealed class WindowStack : Canvas
{
    /// <summary>How long the scene must be idle before a queued window opens. Idle means that no window is open and no animation is running.</summary>
    private const float MinIdleSecondsBeforeOpening = 0.4f;

    /// <summary>Windows that stay queued when the scene changes. They are lost when the game is closed.</summary>
    private static readonly PerWorldValue<Queue<Func<Element?>>> nextSceneWindows = new(static () => []);

    /// <summary>A scene normally opens at most this many queued windows, so that the player isn't interrupted too often.</summary>
    private const int MaxAutoOpenedWindows = 2;

    private readonly List<QueuedWindow> queuedWindows = [];
    private Element? shownPriorityWindow;
    private int autoOpenedWindowCount;

    public WindowStack(string name) : base(name, Layers.Windows) => Add(new QueuedWindowOpener(this));

    /// <summary>Set by the scene. Returns false while queued windows must wait, for example until an animation has ended.</summary>
    public Func<bool> CanOpenQueuedWindows { get; set; } = static () => true;

    /// <summary>Set by the scene. Returns true while windows with priority may open, even if other queued windows must wait.</summary>
    public Func<bool> CanOpenPriorityWindows { get; set; } = static () => false;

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

    public bool HasQueuedWindows => queuedWindows.Count > 0 || HasWindowQueuedByPreviousScene;

    public bool HasPriorityWindowOpenOrQueued => HasQueuedPriorityWindow || shownPriorityWindow.Exists() && shownPriorityWindow.Active;

    public bool HasReachedMaxAutoOpenedWindows => autoOpenedWindowCount >= MaxAutoOpenedWindows;

    public bool OpensWindowsQueuedByPreviousScene { get; init; }

    private bool HasQueuedPriorityWindow =>
        HasWindowQueuedByPreviousScene || !HasReachedMaxAutoOpenedWindows && queuedWindows.Exists(static queuedWindow => queuedWindow.HasPriority);

    private bool HasWindowQueuedByPreviousScene => OpensWindowsQueuedByPreviousScene && !HasReachedMaxAutoOpenedWindows && nextSceneWindows.Value.Count > 0;

    public bool IsOpen(string name) => Children.Any(window => window.Active && window.Name == name);

    /// <summary>Opens a window that is destroyed as soon as it is closed or deactivated.</summary>
    public T Open<T>(T window) where T : Element
    {
        AddWindowWithoutOpening(window, isReusable: false).Active = true;
        return window;
    }

    public void OpenIfNotOpen(Element window)
    {
        if (!IsOpen(window.Name)) Open(window);
    }

    /// <summary>Adds a window without opening it. To open the window, activate it. The window can be opened any number of times.</summary>
    public T AddReusableWindow<T>(T window) where T : Element => AddWindowWithoutOpening(window, isReusable: true);

    /// <summary>Queues a window that opens as soon as the scene has no open window or animation.</summary>
    /// <param name="createWindow">Called when the window can open. Returns null if the window is no longer needed.</param>
    /// <param name="canOpenWithIcon">True if the player can also tap an icon to open the window. The scene may then skip the window, to interrupt the player
    /// less often.</param>
    public void EnqueueWindow(Func<Element?> createWindow, bool canOpenWithIcon = false) =>
        queuedWindows.Add(new(createWindow, canOpenWithIcon, HasPriority: false));

    /// <summary>
    /// Queues a window that can open before the others. If the player leaves the scene before the window opens, it is lost. Queue it again in the next scene.
    /// </summary>
    public void EnqueuePriorityWindow(Func<Element?> createWindow) => queuedWindows.Add(new(createWindow, CanBeDropped: true, HasPriority: true));

    /// <summary>Queues a window that is kept when the scene changes, but lost when the game is closed.</summary>
    /// <param name="createWindow">Must not use any objects of this scene, because it may run in a later one.</param>
    public static void EnqueueWindowForNextScene(Func<Element?> createWindow) => nextSceneWindows.Value.Enqueue(createWindow);

    /// <summary>Removes the next window from the queue and returns it. Windows from an earlier scene come first.</summary>
    /// <param name="onlyPriority">True to skip windows without priority.</param>
    private QueuedWindow DequeueNextWindow(bool onlyPriority)
    {
        if (HasWindowQueuedByPreviousScene) return new(nextSceneWindows.Value.Dequeue(), CanBeDropped: false, HasPriority: true);
        var index = onlyPriority ? queuedWindows.FindIndex(static queuedWindow => queuedWindow.HasPriority) : 0;
        var queuedWindow = queuedWindows[index];
        queuedWindows.RemoveAt(index);
        return queuedWindow;
    }

    private T AddWindowWithoutOpening<T>(T window, bool isReusable) where T : Element
    {
        window.Active = false;
        if (window is Window closable) window.BackKeyAction ??= closable.Close;
        window.Add(new setLayer_start());
        if (!isReusable) window.Add(new DestroyWhenDisabled());
        Add(window);
        return window;
    }

    /// <summary>A window that waits to be opened.</summary>
    /// <param name="CanBeDropped">True if the scene drops this window instead of opening it when <see cref="MaxAutoOpenedWindows"/> others have already
    /// opened.</param>
    /// <param name="HasPriority">If true, the window can open before the others, for example to announce a prize that the player hasn't seen yet.</param>
    private readonly record struct QueuedWindow(Func<Element?> CreateWindow, bool CanBeDropped, bool HasPriority);

    /// <summary>Moves a window in front of all others when it opens.</summary>
    private sealed class setLayer_start : Component
    {
        protected override void OnEnabled() => Object.SiblingIndex = int.MaxValue;
    }

    private sealed class QueuedWindowOpener(WindowStack stack) : Component, IUpdate
    {
        private float idleSeconds;

        public void Update()
        {
            var opensPriorityWindow = stack.HasQueuedPriorityWindow && stack.CanOpenPriorityWindows();
            var canOpenWindow = stack.HasQueuedWindows && stack.HasNoOpenWindow && (opensPriorityWindow || stack.CanOpenQueuedWindows());
            idleSeconds = canOpenWindow ? idleSeconds + World.Current.Clock.RealDeltaTime : 0;
            if (idleSeconds < MinIdleSecondsBeforeOpening) return;
            var queuedWindow = stack.DequeueNextWindow(opensPriorityWindow);
            if (queuedWindow.CanBeDropped && stack.HasReachedMaxAutoOpenedWindows || queuedWindow.CreateWindow() is not { } window) return;
            stack.autoOpenedWindowCount++;
            stack.Open(window);
            if (opensPriorityWindow) stack.shownPriorityWindow = window;
        }
    }
}
