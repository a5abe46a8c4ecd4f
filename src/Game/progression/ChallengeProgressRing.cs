using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>The ring round the icon of a challenge, and the little show with which it takes in what was won.</summary>
internal sealed class ChallengeProgressRing : Element
{
    /// <summary>So long the page waits before its next news.</summary>
    private const float TotalSeconds = 1.7f, FillSeconds = 1, BlinkSeconds = 0.2f;

    private readonly PageIcon icon;
    private readonly Image circleBarCH = new("circleBarCH", "challenge_ring_fill") { FillFrom = FillFrom.Round };
    private readonly Image circleBarRed = new("circleBarRed", "challenge_ring_red") { Active = false };

    public ChallengeProgressRing(PageIcon icon) : base("ring")
    {
        this.icon = icon;
        Size = (112, 112);
        Offset = (0, -3);
        Touchable = false;
        Add(new Image("back", "challenge_ring_back"));
        Add(circleBarCH);
        Add(circleBarRed);
        icon.Add(this);
        // Under the caption, which hides its two ends.
        SiblingIndex = 0;
    }

    /// <summary>The ends of a ring lie hidden, so its cut runs from 0.15 to 0.85.</summary>
    public static float ToFillAmount(float share) => Math.Clamp(share, 0, 1) * 0.7f + 0.15f;

    public void SetProgress(float share)
    {
        circleBarCH.Fill = ToFillAmount(share);
        // The caption doesn't hide all of an empty ring's beginning.
        circleBarCH.Active = share > 0;
    }

    /// <summary>Fills up to the share; a full ring blinks.</summary>
    /// <param name="picture">Of what was gained.</param>
    public IEnumerator AnimateGain(int gain, string picture, float share)
    {
        var world = World.Current;
        var from = circleBarCH.Fill;
        var badge = ChallengeUiParts.CreateGainBadge(gain).FromTop(-96, 88);
        badge.Add(new Image("picture", picture) { Anchor = Anchor.Left, Offset = (-58, -2), Size = (64, 64), KeepAspect = true });
        Add(badge);
        circleBarCH.Active = true;
        badge.MoveTo(new Vector2(0, 22), TotalSeconds).WithEase(Eases.OutCubic);
        badge.Destroy(afterSeconds: TotalSeconds);
        icon.IconImage.Pulse(0.3f, 0.5f);
        Audio.Play("number_rise");
        yield return this.Animate(FillSeconds, t => circleBarCH.Fill = float.Lerp(from, ToFillAmount(share), t)).WithEase(Eases.InOutQuad);
        if (share < 1)
        {
            yield return Wait.Seconds(TotalSeconds - FillSeconds);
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
        yield return Wait.Seconds(TotalSeconds - FillSeconds - 3 * BlinkSeconds);
    }
}
