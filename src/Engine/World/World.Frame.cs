namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>True while <see cref="Step"/> runs a frame. Changes of scene, for example, then wait for its end.</summary>
    public bool IsStepping { get; private set; }

    /// <summary>Runs one frame of 1/60 s.</summary>
    public void Step()
    {
        using var _ = Enter();
        IsStepping = true;

        Web.DeliverAnswers();
        Input.Advance();
        Screen.Current.HandleInput();
        Clock.Advance();
        Scenes.StartComponents();
        Scenes.Updates.Call(static one => one.Update());
        Coroutines.Resume();
        Tweens.Advance(Clock);
        Scenes.LateUpdates.Call(static one => one.LateUpdate());
        Stage.Draw();
        Coroutines.ResumeAtEndOfFrame();
        Scenes.NotifyDestroyed();
        Sound.Advance();

        IsStepping = false;
        Scenes.LoadRequested();
    }

    /// <summary>Runs as many frames as make up this time, without waiting between them.</summary>
    public void Run(float seconds)
    {
        for (var left = (int)MathF.Round(seconds * 60); left > 0; left--) Step();
    }

    /// <summary>Runs frames until the condition is true. Returns false if the limit is reached first.</summary>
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

    /// <summary>Notifies all components that the app window was minimised or restored.</summary>
    public void Pause(bool paused) => NotifyComponents(component => component.OnPause(paused));

    /// <summary>Notifies all components that the app window got or lost the focus.</summary>
    public void Focus(bool focused) => NotifyComponents(component => component.OnFocus(focused));

    /// <summary>Notifies all components that the game is being closed, and saves.</summary>
    public void Quit()
    {
        NotifyComponents(component => component.OnQuit());
        Store.Save();
    }

    private void NotifyComponents(Action<Component> news)
    {
        using var _ = Enter();
        foreach (var component in Scenes.AllComponents<Component>())
        {
            if (component.IsActive) SafeCall.Run(news, component);
        }
    }
}
