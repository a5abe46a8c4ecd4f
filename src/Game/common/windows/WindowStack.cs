namespace Tarnvik.Common;

/// <summary>
/// The windows of a scene. The one that was opened last stands in front, and Escape closes it. A window that nobody
/// asked for waits until the scene is free, and such windows come one at a time.
/// </summary>
public sealed class WindowStack : Canvas
{
    /// <summary>So long the scene has to be free before a window comes by itself.</summary>
    private const float Breath = 0.4f;

    /// <summary>What must be told, if not on this page, then on the next.</summary>
    private static readonly WorldLocal<Queue<Func<Element?>>> owed = new(static () => []);

    /// <summary>After so many that came by themselves, whatever can wait behind an icon does.</summary>
    private const int MostInARow = 2;

    private readonly Queue<(Func<Element?> Build, bool HasIcon)> announced = [];
    private int opened;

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
    public bool HasAnnounced => announced.Count > 0 || TellsOwed && owed.Value.Count > 0;

    /// <summary>So many windows have come by themselves that whatever can wait should.</summary>
    public bool HasToldEnough => opened >= MostInARow;

    /// <summary>It also opens the windows that an earlier scene still owed to the player.</summary>
    public bool TellsOwed { get; init; }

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
    /// <param name="hasIcon">An icon tells of it, too, and opens it: when others have come before, it is not called at all.</param>
    public void Announce(Func<Element?> build, bool hasIcon = false) => announced.Enqueue((build, hasIcon));

    /// <summary>
    /// The same for a word that comes but once: if the page is left before its turn, the next page opens it. So it must need
    /// nothing of this one.
    /// </summary>
    public static void Owe(Func<Element?> build) => owed.Value.Enqueue(build);

    private T Take<T>(T window, bool stays) where T : Element
    {
        window.Active = false;
        if (window is Window closable) window.Back ??= closable.Close;
        window.Add(new setLayer_start());
        if (!stays) window.Add(new Fleeting());
        Add(window);
        return window;
    }

    /// <summary>Raises a window above all that were opened before it.</summary>
    private sealed class setLayer_start : Component
    {
        protected override void OnEnabled() => Object.SiblingIndex = int.MaxValue;
    }

    private sealed class Announcing(WindowStack stack) : Component, IUpdate
    {
        private float free;

        public void Update()
        {
            free = stack.HasAnnounced && stack.IsEmpty && stack.MayAnnounce() ? free + World.Current.Clock.RealDeltaTime : 0;
            if (free < Breath) return;
            var (build, hasIcon) = stack.TellsOwed && owed.Value.Count > 0 ? (owed.Value.Dequeue(), false) : stack.announced.Dequeue();
            if (hasIcon && stack.HasToldEnough || build() is not { } window) return;
            stack.opened++;
            stack.Open(window);
        }
    }
}
