/*
 * Counts down the time for a choice and shows it as a bar and a number. It doesn't run by itself:
 * its owner calls Reset, then Advance with the seconds of each frame, and pauses it by not calling
 * Advance.
 */
namespace Tarnvik.Football;

/// <summary>Shows how much time is left to choose a zone of the goal. The player has seven seconds.</summary>
internal sealed class ShotClock : Element
{
    private const float ChoiceTimeSeconds = 7, WarningSeconds = 2;

    private readonly ProgressBar timeBar = new ProgressBar("bar", Skin.GoldBar) { Size = (480, 48) }.At(384, 1214);
    private readonly Label secondsLabel = FootballUi.CreateTextLine("", TextStyles.BodyText with { FontSize = 44 }, 60, "txt_shoot_time")
        .WithOffsetFromTopCentre(0, 62);
    private readonly Image dialImage;
    private float secondsLeft = ChoiceTimeSeconds;

    public ShotClock() : base("bg_progress")
    {
        Size = (720, 1280);
        Active = false;
        dialImage = UiFactory.CreateIcon("time_medallion", 116).At(640, 1204).WithChildren(secondsLabel);
        this.WithChildren(timeBar, dialImage);
    }

    public float ElapsedSeconds => ChoiceTimeSeconds - secondsLeft;

    public bool etmame_time_shoot => secondsLeft <= 0;

    public void Reset()
    {
        secondsLeft = ChoiceTimeSeconds;
        // Advancing by 0 takes no time but redraws the bar and the number, even if the number is
        // the same as before.
        Advance(0);
    }

    public void Advance(float seconds)
    {
        var previousWholeSeconds = MathF.Ceiling(secondsLeft);
        secondsLeft = MathF.Max(0, secondsLeft - seconds);
        timeBar.Progress = secondsLeft / ChoiceTimeSeconds;
        var wholeSeconds = MathF.Ceiling(secondsLeft);
        // The number is rounded up, so going from 6.9 to 6.8 still shows 7 and changes only the
        // bar. Below, the pulse and sound therefore come once for each new number from 2 down.
        if (wholeSeconds == previousWholeSeconds && seconds > 0) return;
        secondsLabel.Text = $"{wholeSeconds}";
        secondsLabel.Color = wholeSeconds <= WarningSeconds ? Color.FromHex("#E0184A") : null;
        if (wholeSeconds > WarningSeconds) return;
        dialImage.Pulse(0.2f, 0.25f);
        Audio.Play("tab");
    }
}
