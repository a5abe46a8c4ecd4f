namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>True while a frame runs: what must not happen in its middle waits for its end.</summary>
    public bool IsStepping { get; private set; }

    /// <summary>One frame of 1/60 s, always in the same order.</summary>
    public void Step()
    {
        using var _ = Enter();
        IsStepping = true;

        Web.Deliver();
        Input.Advance();
        Screen.Current.Touch();
        Clock.Advance();
        Scenes.StartAll();
        Scenes.Updates.Call(static one => one.Update());
        Routines.Resume();
        Tweens.Advance(Clock);
        Scenes.LateUpdates.Call(static one => one.LateUpdate());
        Stage.Draw();
        Routines.ResumeAtEndOfFrame();
        Scenes.BuryAll();
        Sound.Advance();

        IsStepping = false;
        Scenes.LoadWanted();
    }

    /// <summary>Runs frames back to back for this much real time of the world.</summary>
    public void Run(float seconds)
    {
        for (var left = (int)MathF.Round(seconds * 60); left > 0; left--) Step();
    }

    /// <summary>Runs frames until the condition holds; false when it doesn't within the limit.</summary>
    public bool RunUntil(Func<bool> condition, float limitSeconds = 60)
    {
        for (var left = (int)(limitSeconds * 60); left > 0; left--)
        {
            using (Enter())
            {
                if (condition()) return true;
            }
            Step();
        }
        using (Enter()) return condition();
    }

    /// <summary>The window was minimised or restored.</summary>
    public void Pause(bool paused) => Tell(component => component.OnPause(paused));

    /// <summary>The window got or lost the focus.</summary>
    public void Focus(bool focused) => Tell(component => component.OnFocus(focused));

    /// <summary>The player closes the game.</summary>
    public void Quit()
    {
        Tell(component => component.OnQuit());
        Store.Save();
    }

    private void Tell(Action<Component> news)
    {
        using var _ = Enter();
        foreach (var component in Scenes.All<Component>())
        {
            if (component.IsActive) Guard.Run(news, component);
        }
    }
}
