namespace Tarnvik.MainPage;

/// <summary>
/// The windows of a scene. The one that was opened last stands in front, and Escape closes it. A window that nobody
/// asked for waits until the scene is free, and such windows come one at a time.
/// </summary>
public sealed class WindowStack : Canvas
{
    /// <summary>So long the scene has to be free before a window comes by itself.</summary>
    private const float Breath = 0.4f;

    private readonly Queue<Func<Element?>> announced = [];

    public WindowStack(string name) : base(name, Layers.Windows) => Add(new Announcing(this));

    /// <summary>Nothing else goes on that a window must wait for.</summary>
    public Func<bool> MayAnnounce { get; set; } = static () => true;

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
    public bool HasAnnounced => announced.Count > 0;

    public bool IsOpen(string name) => Children.Any(window => window.Active && window.Name == name);

    /// <summary>Opens a window that is gone, with all that runs on it, once it has been closed or switched off.</summary>
    public T Open<T>(T window) where T : Element
    {
        Take(window, stays: false).Active = true;
        return window;
    }

    /// <summary>The same for a word that several may want to say at once.</summary>
    public void OpenOnce(Element window)
    {
        if (!IsOpen(window.Name)) Open(window);
    }

    /// <summary>Keeps a window that is opened again and again, by being switched on.</summary>
    public T Hold<T>(T window) where T : Element => Take(window, stays: true);

    /// <summary>Opens a window when the scene is free.</summary>
    /// <param name="build">Called only then; null when there is nothing to say any more.</param>
    public void Announce(Func<Element?> build) => announced.Enqueue(build);

    private T Take<T>(T window, bool stays) where T : Element
    {
        window.Active = false;
        if (window is Window closable) window.Back ??= closable.Close;
        window.Add(new setLayer_start(stays));
        Add(window);
        return window;
    }

    /// <summary>Raises a window above all that were opened before it.</summary>
    private sealed class setLayer_start(bool stays) : Component
    {
        protected override void OnEnabled() => Object.SiblingIndex = int.MaxValue;

        protected override void OnDisabled()
        {
            // Not while its parts are still being told that they are off.
            if (!stays) World.Current.Tweens.After(0, Object.Destroy, Object).InRealTime();
        }
    }

    private sealed class Announcing(WindowStack stack) : Component, IUpdate
    {
        private float free;

        public void Update()
        {
            free = stack.HasAnnounced && stack.IsEmpty && stack.MayAnnounce() ? free + World.Current.Clock.RealDeltaTime : 0;
            if (free >= Breath && stack.announced.Dequeue()() is { } window) stack.Open(window);
        }
    }
}
