namespace Tarnvik.MainPage;

/// <summary>Plays the sounds of cards, chests and rewards on the main page and in the football game.</summary>
public sealed class ui_sound() : UiSoundPlayer("coin_card", "heart_card", "", "", "", "", "chest_opens", "", "", "", "coins", "cups", "experience")
{
    public const int ChestOpeningSoundIndex = 6, CoinsSoundIndex = 10, CupsSoundIndex = 11, ExperienceSoundIndex = 12;

    protected override SoundLevel Volume => SoundLevel.Soft;

    /// <summary>Makes the number in a label count up, and plays a sound. If <paramref name="pulse"/> isn't null, the label pulses at the same time.</summary>
    public IEnumerator AnimateCounting(Label label, long startValue, long amount, int soundIndex, float stepSeconds, motion_zaraban_ui? pulse = null)
    {
        const int StepCount = 20;
        Play(soundIndex);
        if (pulse != null) pulse.ejzeScale = true;
        for (var i = 1; i <= StepCount; i++)
        {
            label.Text = NumberAndTimeFormat.FormatThousands(startValue + (long)((float)amount / StepCount * i));
            yield return Wait.RealSeconds(stepSeconds);
        }
        if (pulse != null) pulse.ejzeScale = false;
    }
}
