namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>True while <see cref="RunFrame"/> runs a frame. During this time, a new scene isn't loaded at once, but at the end of the frame.</summary>
    public bool IsRunningFrame { get; private set; }

    /// <summary>Runs one frame of 1/60 s.</summary>
    public void RunFrame()
    {
        using var _ = Enter();
        IsRunningFrame = true;

        WebRequests.DeliverResponses();
        Input.ApplyQueuedEvents();
        Screen.Current.HandleInput();
        Clock.AdvanceFrame();
        Scenes.StartNewComponents();
        Scenes.ComponentsToUpdate.CallOnEachComponent(static call => call.Update());
        Coroutines.ResumeDueCoroutines();
        Tweens.UpdateAll(Clock);
        Scenes.ComponentsToLateUpdate.CallOnEachComponent(static call => call.LateUpdate());
        WorldRenderer.Draw();
        Coroutines.ResumeEndOfFrameCoroutines();
        Scenes.NotifyDestroyedEntities();
        SoundPlayer.UpdateSources();

        IsRunningFrame = false;
        Scenes.LoadRequestedScene();
    }

    public void RunForSeconds(float seconds)
    {
        for (var remainingFrames = (int)MathF.Round(seconds * 60); remainingFrames > 0; remainingFrames--) RunFrame();
    }

    /// <summary>
    /// Runs frames until the condition is true. Returns false if this doesn't happen within the timeout, which is measured in simulated seconds.
    /// </summary>
    public bool RunUntil(Func<bool> condition, float timeoutSeconds = 60)
    {
        for (var remainingFrames = (int)(timeoutSeconds * 60); remainingFrames > 0; remainingFrames--)
        {
            using (Enter())
            {
                if (condition()) return true;
            }
            RunFrame();
        }
        using (Enter()) return condition();
    }

    /// <summary>Notifies all active components that the app window was minimised or restored.</summary>
    public void NotifyPause(bool paused) => NotifyComponents(component => component.OnPause(paused));

    public void NotifyFocus(bool focused) => NotifyComponents(component => component.OnFocus(focused));

    public void NotifyQuitAndSave()
    {
        NotifyComponents(component => component.OnQuit());
        Storage.Save();
    }

    private void NotifyComponents(Action<Component> notify)
    {
        using var _ = Enter();
        foreach (var component in Scenes.GetAllComponents<Component>())
        {
            if (component.IsActive) SafeCall.Run(notify, component);
        }
    }
}
