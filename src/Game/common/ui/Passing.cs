namespace Tarnvik.Common;

/// <summary>Switched on, its element pops up, stays for a while, fades, and switches itself off.</summary>
public sealed class Passing(float stay) : Component
{
    private const float Coming = 0.35f, Going = 0.25f;

    private bool hurries;

    public string? Sound { get; init; }

    /// <summary>Writes what it says this time.</summary>
    public Action? Prepare { get; init; }

    protected override void OnEnabled()
    {
        hurries = false;
        Prepare?.Invoke();
        if (Sound != null) Audio.Play(Sound);
        Run(Pass());
    }

    /// <summary>Hidden with what it stands on, it has passed: it doesn't come back with that.</summary>
    protected override void OnDisabled() => Object.Active = false;

    /// <summary>It is in the way, and goes as soon as it has come.</summary>
    public void Hurry() => hurries = true;

    private IEnumerator Pass()
    {
        var element = (Element)Object;
        element.Alpha = 1;
        element.Scale = Vector2.Zero;
        var tweens = World.Current.Tweens;
        yield return tweens.To(Coming, share => element.Scale = new Vector2(share), this).With(Eases.OutBack);
        var clock = World.Current.Clock;
        for (var end = clock.Time + stay; clock.Time < end && !hurries;) yield return null;
        yield return tweens.To(Going, share =>
        {
            element.Alpha = 1 - share;
            element.Scale = new Vector2(1 + 0.15f * share);
        }, this);
        element.Active = false;
    }
}
