using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>A ring around a challenge's icon on the main page, which shows the player's progress.</summary>
internal sealed class ChallengeProgressRing : Element
{
    /// <summary>The whole animation takes <see cref="GainAnimationSeconds"/>, which includes the time for filling the ring and blinking.</summary>
    private const float GainAnimationSeconds = 1.7f, FillSeconds = 1, BlinkSeconds = 0.2f;

    private readonly MainPageIcon icon;
    private readonly Image circleBarCH = new("circleBarCH", "challenge_ring_fill") { FillOrigin = FillOrigin.Radial };
    private readonly Image circleBarRed = new("circleBarRed", "challenge_ring_red") { Active = false };

    public ChallengeProgressRing(MainPageIcon icon) : base("ring")
    {
        this.icon = icon;
        Size = (112, 112);
        Offset = (0, -3);
        IsTouchable = false;
        Add(new Image("back", "challenge_ring_back"));
        Add(circleBarCH);
        Add(circleBarRed);
        icon.Add(this);
        // Put the ring behind the icon's caption, which covers the two ends of the ring.
        SiblingIndex = 0;
    }

    /// <summary>Returns how much of the ring to fill. The result is between 15% and 85%, because the icon's caption covers both ends of the ring.</summary>
    public static float ToRingFillAmount(float fraction) => Math.Clamp(fraction, 0, 1) * 0.7f + 0.15f;

    public void SetProgress(float fraction)
    {
        circleBarCH.VisibleFraction = ToRingFillAmount(fraction);
        // Hide the filled part of the ring if there is no progress, because its minimum length is 15% of the ring.
        circleBarCH.Active = fraction > 0;
    }

    /// <summary>Fills the ring up to the given fraction. If the challenge is complete, the ring then blinks.</summary>
    /// <param name="gain">How much progress the player has just made. Shown on a badge.</param>
    /// <param name="spriteName">The image of what the player has collected.</param>
    public IEnumerator AnimateProgressGain(int gain, string spriteName, float fraction)
    {
        var world = World.Current;
        var from = circleBarCH.VisibleFraction;
        var badge = ChallengeUiParts.CreateProgressGainBadge(gain).WithOffsetFromTopCentre(-96, 88);
        badge.Add(new Image("picture", spriteName) { Anchor = Anchor.Left, Offset = (-58, -2), Size = (64, 64), KeepsAspectRatio = true });
        Add(badge);
        circleBarCH.Active = true;
        badge.MoveTo(new Vector2(0, 22), GainAnimationSeconds).WithEase(Easings.OutCubic);
        badge.Destroy(afterSeconds: GainAnimationSeconds);
        icon.IconImage.Pulse(0.3f, 0.5f);
        Audio.Play("number_rise");
        yield return this.Animate(FillSeconds, t => circleBarCH.VisibleFraction = float.Lerp(from, ToRingFillAmount(fraction), t)).WithEase(Easings.InOutQuad);
        if (fraction < 1)
        {
            yield return Wait.Seconds(GainAnimationSeconds - FillSeconds);
            yield break;
        }
        Audio.Play("reward");
        Add(new Sparkle("sparkle", 10));
        foreach (var red in (bool[])[true, false, true])
        {
            circleBarRed.Active = red;
            yield return Wait.Seconds(BlinkSeconds);
        }
        circleBarRed.Active = false;
        yield return Wait.Seconds(GainAnimationSeconds - FillSeconds - 3 * BlinkSeconds);
    }
}
