namespace Tarnvik.MainPage;

/// <summary>The sounds of cards, chests and results.</summary>
public sealed class ui_sound() : ClipPlayer("coin_card", "heart_card", "", "", "", "", "chest_opens", "", "", "", "coins", "cups", "experience")
{
    public const int ChestOpensClip = 6, CoinsClip = 10, CupsClip = 11, ExperienceClip = 12;

    protected override SoundLevel Volume => SoundLevel.Soft;

    /// <summary>Counts a result up in twenty steps, with its sound and its pulse.</summary>
    public IEnumerator CountUp(Label text, long from, long amount, int clip, float stepSeconds, motion_zaraban_ui? pulse = null)
    {
        const int Steps = 20;
        Play(clip);
        if (pulse != null) pulse.ejzeScale = true;
        for (var i = 1; i <= Steps; i++)
        {
            text.Text = NumberFormat.Grouped(from + (long)((float)amount / Steps * i));
            yield return Wait.RealSeconds(stepSeconds);
        }
        if (pulse != null) pulse.ejzeScale = false;
    }
}
