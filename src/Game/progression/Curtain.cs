namespace Tarnvik.Progression;

/// <summary>Covers the change from one scene to the next: it rises over a new scene and falls again when that is left.</summary>
internal sealed class Curtain : Component
{
    private const float Seconds = 0.18f;

    private bool hasRisen;

    public static Cover Over(Main_marhaleHA levels)
    {
        var cover = new Cover("Panel_relodScene", Color.Hex("#2A0F5E")) { Touchable = false, Components = [new Curtain()] };
        levels.Panel_relodScene = cover;
        return cover;
    }

    protected override void OnEnabled()
    {
        var cover = (Element)Object;
        if (hasRisen)
        {
            cover.Touchable = true;
            cover.Alpha = 0;
            World.Current.Tweens.To(Seconds, share => cover.Alpha = share, cover);
            return;
        }
        hasRisen = true;
        World.Current.Tweens.To(Seconds, share => cover.Alpha = 1 - share, cover).Then(() => cover.Active = false);
    }
}

/// <summary>Comes into view whenever it is shown.</summary>
internal sealed class FadingIn : Component
{
    protected override void OnEnabled()
    {
        var element = (Element)Object;
        element.Alpha = 0;
        World.Current.Tweens.To(0.25f, share => element.Alpha = share, element);
    }
}
