namespace Tarnvik.Common;

/// <summary>Hides the change of a scene or view: fades the screen to a plain colour and back.</summary>
public sealed class SceneTransition(bool startsCovered) : Component
{
    public const float FadeSeconds = 0.18f;

    /// <summary>How long the screen stays covered after the change, so that new images can be loaded.</summary>
    private const float SecondsBeforeReveal = 0.12f;

    private static readonly PerWorldValue<SceneTransition?> currentTransition = new();

    private bool isSceneChangePending;

    /// <summary>True while the screen is being covered for a change that hasn't happened yet.</summary>
    public static bool IsCoveringScreen => currentTransition.Value.NullIfDestroyed() is { isSceneChangePending: true };

    public static bool IsScreenCovered => currentTransition.Value.NullIfDestroyed()?.Canvas is { Active: true, Alpha: >= 1 };

    private Canvas Canvas => (Canvas)Object;

    /// <summary>Creates the canvas that covers the screen. While it is visible, it blocks all touches and the back key.</summary>
    /// <param name="startsCovered">True if the scene starts covered and then fades in.</param>
    public static Canvas Build(bool startsCovered = true) => new("Panel_relodScene", Layers.Windows, 100)
    {
        BackKeyAction = Element.IgnoreBackKey, Children = [new FullScreenCover("cloth", Color.FromHex("#2A0F5E"))],
        Components = [new SceneTransition(startsCovered)],
    };

    /// <summary>
    /// Covers the screen, changes the scene or view, and uncovers the screen. Does nothing while the screen is still being covered for an earlier change.
    /// </summary>
    /// <param name="delaySeconds">Seconds until the change. If this is longer than the fade, the screen stays covered for the rest of this time.</param>
    public static void ChangeSceneWhileCovered(Action changeScene, float delaySeconds = FadeSeconds)
    {
        if (currentTransition.Value.NullIfDestroyed() is not { } transition) changeScene();
        else if (transition.isSceneChangePending) return;
        // The screen may still be covered by the previous change, for example if a new scene immediately opens another view. Then don't fade again.
        else if (IsScreenCovered) transition.ChangeSceneAndRevealScreen(changeScene);
        else transition.CoverScreen(changeScene, delaySeconds);
    }

    protected override void OnCreated()
    {
        currentTransition.Value = this;
        if (startsCovered) RevealScreen();
        else Object.Active = false;
    }

    private void CoverScreen(Action changeScene, float delaySeconds)
    {
        isSceneChangePending = true;
        if (!Canvas.Active) Canvas.Alpha = 0;
        Canvas.Active = true;
        Canvas.FadeTo(1, FadeSeconds);
        CallAfter(delaySeconds, () => ChangeSceneAndRevealScreen(changeScene)).UseRealTime();
    }

    private void ChangeSceneAndRevealScreen(Action changeScene)
    {
        isSceneChangePending = false;
        Canvas.CancelTweens();
        Canvas.Alpha = 1;
        try
        {
            changeScene();
        }
        finally
        {
            RevealScreen();
        }
    }

    private void RevealScreen()
    {
        Canvas.Active = true;
        Canvas.Alpha = 1;
        Canvas.FadeTo(0, FadeSeconds).WithDelay(SecondsBeforeReveal).OnCompleted(() => Canvas.Active = false);
    }
}
