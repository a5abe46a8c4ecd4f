namespace Tarnvik.MainPage;

/// <summary>Turns the page's view of its garden: each tab looks a little further to one side.</summary>
public sealed class motion_navarPaiin(Scenery far, Scenery near) : Component, IUpdate
{
    private static readonly Dictionary<string, float> poses = new()
    {
        ["shop"] = -1, ["option"] = -0.5f, ["mainPage"] = 0, ["guruh"] = 0.5f, ["leadrBord"] = 1,
    };

    private float goal, place;

    public void Play(string pose) => goal = poses[pose];

    public void Update()
    {
        if (place == goal) return;
        place = MathF.Abs(goal - place) < 0.002f ? goal : float.Lerp(place, goal, 0.12f);
        (far.Shift, near.Shift) = (place * 5, place * 12);
    }
}
