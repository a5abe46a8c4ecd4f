/*
 * Shows a mascot portrait that plays a shared flipbook animation over a still preview image.
 * CreatePortrait builds the element with the preview and one component. Enabling that component
 * registers it in the shared list, loads the animation sequences if they aren't in memory and
 * hides the preview behind a runtime image; disabling it reverses these steps. During play,
 * ApplyGameplay passes on the mood and the pause flag, while UpdatePause combines this flag with
 * application pause, focus and time scale on each update.
 */
namespace Tarnvik.LevelUi;

public enum MascotContext44
{
    Gameplay,
    LoseWindow,
    WinWindow,
}

/// <summary>Shows the mascot above the board or in a window. If the animations can't be loaded, a still image is shown instead.</summary>
public sealed class MascotView44 : Component, IUpdate
{
    /// <summary>The animations that all portraits of the mascot share. They are only kept in memory while a portrait is visible.</summary>
    private sealed class SharedMascotFrames
    {
        public readonly List<MascotView44> ActiveViews = [];
        public MascotFlipbook.Sequence[]? AnimationSequences;
    }

    private static readonly PerWorldValue<SharedMascotFrames> shared = new(() => new SharedMascotFrames());

    /// <summary>
    /// Null while the portrait is disabled and after a failed load. The preview is visible then, so
    /// code that uses the player must cope with null.
    /// </summary>
    private MascotFlipbook? player;
    private bool applicationPaused, focusLost, gameplayPaused;

    private MascotView44(MascotContext44 context, Image preview)
    {
        Context = context;
        Preview = preview;
    }

    public static IReadOnlyList<MascotView44> ActiveViews => shared.Value.ActiveViews;

    public MascotContext44 Context { get; }
    public Image Preview { get; }
    public string CurrentAnimation => player == null ? "Preview" : $"{player.State} / {player.Phase}";

    /// <param name="center">Measured from the upper left corner of the parent element.</param>
    public static Element CreatePortrait(MascotContext44 context, Point center, float size)
    {
        var previewSpriteName = context switch
        {
            MascotContext44.LoseWindow => "mascot_defeat_loop_00",
            MascotContext44.WinWindow => "mascot_victory_hold_00",
            _ => "mascot_idle_rest_00",
        };
        var preview = new Image("preview", previewSpriteName) { Anchor = Anchor.Stretch };
        return new Element($"mascot_{context}")
        {
            Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = center, Size = (size, size), IsTouchable = false,
            Children = [preview],
            Components = [new MascotView44(context, preview)],
        };
    }

    public void ResetPresentation()
    {
        // Idle comes first as the base state; the win and lose windows then override it with their
        // own pose.
        player?.SetIdle();
        if (Context == MascotContext44.WinWindow) player?.SetVictoryImage();
        if (Context == MascotContext44.LoseWindow) player?.Lose();
    }

    /// <summary>Changes the mascot's mood during a level, for example to worried. Has no effect on the mascots in the win and lose windows.</summary>
    public void ApplyGameplay(string command, bool paused, bool shouldCheer)
    {
        if (player == null || Context != MascotContext44.Gameplay) return;
        gameplayPaused = paused;
        player.Play(command);
        if (shouldCheer && !paused && !applicationPaused && !focusLost) player.Cheer();
        UpdatePause();
    }

    /// <summary>
    /// The time scale can change without a call to ApplyGameplay, so the pause state is worked out
    /// again on each update.
    /// </summary>
    public void Update() => UpdatePause();

    protected override void OnEnabled()
    {
        var sharedFrames = shared.Value;
        // Registered before loading, so a portrait whose load fails still counts as active until
        // OnDisabled removes it.
        sharedFrames.ActiveViews.Add(this);
        applicationPaused = focusLost = gameplayPaused = false;
        try
        {
            // Only the first visible portrait loads the sequences; later ones reuse them. A null
            // result becomes an exception, so that the catch block handles it like other load
            // errors.
            sharedFrames.AnimationSequences ??= MascotAtlasLibrary43.Load()?.CreateSequences()
                ?? throw new InvalidDataException("AtlasLibrary43 is missing. Install Mascot43 first.");
        }
        catch (Exception error)
        {
            Log.Warning($"Mascot44 could not start this portrait; the static preview is retained: {error.Message}");
            return;
        }
        player = new MascotFlipbook(sharedFrames.AnimationSequences);
        Object.Add(new Image("Mascot Runtime Visual") { Anchor = Anchor.Stretch, KeepsAspectRatio = true, Components = [player] });
        Preview.Active = false;
        ResetPresentation();
    }

    protected override void OnDisabled()
    {
        var sharedFrames = shared.Value;
        sharedFrames.ActiveViews.Remove(this);
        // The last portrait to go releases the sequences, and the next one enabled loads them
        // again.
        if (sharedFrames.ActiveViews.Count == 0) sharedFrames.AnimationSequences = null;
        player?.Object.Destroy();
        player = null;
        Preview.Active = true;
    }

    protected override void OnPause(bool paused) => applicationPaused = paused;
    protected override void OnFocus(bool focused) => focusLost = !focused;

    private void UpdatePause()
    {
        // A paused game or a time scale of 0 freezes only the gameplay mascot. Mascots in windows
        // keep moving, and stop only for application pause or lost focus.
        var isGamePaused = Context == MascotContext44.Gameplay && (gameplayPaused || World.Current.Clock.TimeScale <= 0);
        player?.Paused = applicationPaused || focusLost || isGamePaused;
    }
}
